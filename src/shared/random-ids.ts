/** A random text of digits and small letters. */
export function randomText(length: number) {
  let text = "";
  // A page's test may have chance always say 0, which has no digits behind the point.
  while (text.length < length) text += Math.random().toString(36).slice(2) || 0;
  return text.slice(0, length);
}

/** A random whole number from `least` to `most`, both included. */
export function randomWhole(least: number, most: number) {
  return least + Math.floor(Math.random() * (most - least + 1));
}
