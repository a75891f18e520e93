/** The collision groups that the game brings, in the order of their indexes. */
export const groups: { names: readonly string[] } = { names: [] };
