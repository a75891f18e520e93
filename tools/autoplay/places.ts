/** Spots for the option `--still`, as shares of the view's width and height; null: the hero is never dragged. */
export const fixedSpots = {
  start: null,
  middle: { x: 0.5, y: 0.5 },
  top: { x: 0.5, y: 1 },
  bottom: { x: 0.5, y: 0 },
  left: { x: 0, y: 0.5 },
  right: { x: 1, y: 0.5 },
  topLeft: { x: 0, y: 1 },
  topRight: { x: 1, y: 1 },
  bottomLeft: { x: 0, y: 0 },
  bottomRight: { x: 1, y: 0 },
} as const;
