/**
 * A value whose shape is another program's business and that we only pass on: a module's exports, the arguments
 * of a page's callback. Data that we read is `unknown` until it has been checked.
 */
// biome-ignore lint/suspicious/noExplicitAny: the one place where it is allowed
export type Foreign = any;
