/** Values that come from outside the game, in whatever form. */

export type Values = Readonly<Record<string, unknown>>;

/** The record itself, or an empty one in place of anything else. */
export const valuesOf = (value: unknown): Values =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Values) : {};

export const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

/** A finite number, also one written as a text. */
export function numberOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}

export const isFilled = (value: unknown): value is string => typeof value === 'string' && value.trim() !== '';

/** What the text says; nothing for a text that is no JSON. */
export function jsonOf(text: unknown): unknown {
  try {
    return JSON.parse(text as string);
  } catch {
    return undefined;
  }
}
