/** Types that keep gold and stamina apart: both accept a plain number, but neither accepts a value of the other. */
export type Gold = number & { readonly unit?: 'gold' };
export type Stamina = number & { readonly unit?: 'stamina' };
