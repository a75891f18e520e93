/** Errors in the log although nothing is wrong: the way to the background and back, a stage without a second weapon, and
 *  the beams that the Laser makes for each booster. */
export const isUsual = (text: string) => /^(进入(后台|前台)|no dw data: 0$|激光不够--)/.test(text);
