/** `tools/resources.ts` prints such an error without a stack trace: its message says what is wrong, and where. */
export class MessageError extends Error {}
