/** Short texts of numbers and times. */

/** Three digits and the greatest unit that fits, one letter for each step of a thousand ("kmb"); cut, never rounded. */
export function shortNumber(n: number, units: string): string {
  if (n < 1000) return String(n);
  const step = Math.min(units.length, n >= 1e9 ? 3 : n >= 1e6 ? 2 : 1);
  const unit = 1000 ** step;
  const whole = Math.floor(n / unit);
  const first = Math.floor((n % unit) / (unit / 10));
  const second = Math.floor((n % (unit / 10)) / (unit / 100));
  const digits = whole > 99 ? `${whole}` : whole > 9 ? `${whole}.${first}` : `${whole}.${first}${second}`;
  return digits + units[step - 1];
}

export const getNumString = (n: number) => shortNumber(n, 'kmb');

/** In thousands with one decimal, cut: 1500 is 1.5k, 1050 is 1k. */
export const getNumK = (n: number) => (n < 1000 ? String(n) : `${Math.floor(n / 100) / 10}k`);

/** Countdown: minutes and seconds, from an hour on with hours. 60 hours and more read "00:00". */
export function getTimeSecondStr(seconds: number): string {
  if (seconds < 60) return `00:${getTimestrDouble(seconds)}`;
  const minutes = Math.floor(seconds / 60);
  const end = getTimestrDouble(Math.floor(seconds % 60));
  if (minutes < 60) return `${getTimestrDouble(minutes)}:${end}`;
  if (minutes >= 3600) return '00:00';
  return `${getTimestrDouble(Math.floor(minutes / 60))}:${getTimestrDouble(minutes % 60)}:${end}`;
}

/** One field of a countdown. */
export const getTimestrDouble = (value: number) =>
  value < 10 ? `0${Math.round(value)}` : value < 60 ? `${Math.round(value)}` : '00';
