/** Amounts that must not be mixed up: a plain number fits each of them, but gold never fits where stamina is asked for. */
export type Gold = number & { readonly unit?: 'gold' };
export type Stamina = number & { readonly unit?: 'stamina' };
