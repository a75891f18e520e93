/** Short texts of numbers and times. */

/** Shortens numbers from 1000 on, without rounding: 12399 is "12.3k". `units`: letters for 10³, 10⁶ and 10⁹. */
export function shortNumber(n: number, units: string): string {
  if (n < 1000) return String(n);

  let exponent = 1;
  if (n >= 1e9) exponent = 3;
  else if (n >= 1e6) exponent = 2;
  // without a letter for 10⁹, for example, billions are written in millions
  exponent = Math.min(units.length, exponent);
  const unit = 1000 ** exponent;
  const letter = units[exponent - 1];

  const whole = Math.floor(n / unit);
  const firstDecimal = Math.floor((n % unit) / (unit / 10));
  const secondDecimal = Math.floor((n % (unit / 10)) / (unit / 100));
  if (whole > 99) return `${whole}${letter}`;
  if (whole > 9) return `${whole}.${firstDecimal}${letter}`;
  return `${whole}.${firstDecimal}${secondDecimal}${letter}`;
}

export const getNumString = (n: number) => shortNumber(n, 'kmb');

/** Writes numbers from 1000 on in thousands, without rounding: 1590 is "1.5k", 1050 is "1k". */
export const getNumK = (n: number) => (n < 1000 ? String(n) : `${Math.floor(n / 100) / 10}k`);

/** Text of a countdown: "05:30", or "01:05:30" from an hour on. From 60 hours on the text is "00:00". */
export function getTimeSecondStr(seconds: number): string {
  if (seconds < 60) return `00:${getTimestrDouble(seconds)}`;
  const minutes = Math.floor(seconds / 60);
  const end = getTimestrDouble(Math.floor(seconds % 60));
  if (minutes < 60) return `${getTimestrDouble(minutes)}:${end}`;
  if (minutes >= 3600) return '00:00';
  return `${getTimestrDouble(Math.floor(minutes / 60))}:${getTimestrDouble(minutes % 60)}:${end}`;
}

/** The two digits for hours, minutes or seconds of a countdown. */
export const getTimestrDouble = (value: number) =>
  value < 10 ? `0${Math.round(value)}` : value < 60 ? `${Math.round(value)}` : '00';
