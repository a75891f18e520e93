/** Texts and answers of dialogs that must not be mixed up: any text and any function fits, but never what was given as
 *  the other one. */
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
