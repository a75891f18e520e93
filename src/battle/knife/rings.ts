/** Main, edge and side ring. */
export type RingType = 1 | 3 | 4;
