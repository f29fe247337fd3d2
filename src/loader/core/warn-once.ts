const given: Record<string, true> = {};

/** A module tree is walked again with each batch that arrives; the console needs to hear of a fault once. */
export function warnOnce(text: string) {
  if (!given[text]) console.warn(text);
  given[text] = true;
}
