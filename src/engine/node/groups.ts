/** Names of the collision groups. The game sets them; a node's `groupIndex` is an index in this list. */
export const groups: { names: readonly string[] } = { names: [] };
