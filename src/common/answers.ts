/** Types that keep the parameters of dialogs in order. They accept plain texts and functions, but a `Title` is no
 *  `Content`, and an `Accept` is no `Decline`. */
export type Title = string & { readonly text?: 'title' };
export type Content = string & { readonly text?: 'content' };

export interface Accept {
  (): void;
  readonly answer?: 'accept';
}
export interface Decline {
  (): void;
  readonly answer?: 'decline';
}
