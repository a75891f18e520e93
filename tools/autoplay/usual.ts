/** Size of the simulated screen in pixels, unless `--screen` gives another one. */
export const usualScreen = { x: 390, y: 844 };

/** Whether the game logs this text as an error although nothing is wrong: when the app is hidden or shown again, when
 *  the hero has no second weapon, and when the Laser has no idle beam. */
export const isHarmlessError = (text: string) => /^(进入(后台|前台)|no dw data: 0$|激光不够--)/.test(text);
