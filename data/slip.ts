/** A slip of whoever writes the tables, told in one sentence: where it is, what it is, and what could stand there. */
export class Slip extends Error {}
