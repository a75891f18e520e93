/** Errors in the log although nothing is wrong: the way to the background and back, and a stage without a second weapon. */
export const isUsual = (text: string) => /^(进入(后台|前台)|no dw data: 0$)/.test(text);
