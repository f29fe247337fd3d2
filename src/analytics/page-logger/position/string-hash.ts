/** The published string hash of Justin Sobel, taken from the last character to the first. */
export function stringHash(input: string, seed = 1315423911) {
  let hash = seed;
  for (let at = input.length - 1; at >= 0; at--) hash ^= (hash << 5) + input.charCodeAt(at) + (hash >> 2);
  return (hash & 0x7fffffff).toString(16);
}
