/** An error that is printed without a stack trace: its message says what is wrong, where, and what would be right. */
export class MessageError extends Error {}
