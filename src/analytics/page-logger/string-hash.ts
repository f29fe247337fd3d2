/** The published string hash of Justin Sobel, taken from the last character to the first. */
export function stringHash(text: string, seed = 1315423911) {
  let hash = seed;
  for (let at = text.length - 1; at >= 0; at--) hash ^= (hash << 5) + text.charCodeAt(at) + (hash >> 2);
  return (hash & 0x7fffffff).toString(16);
}
