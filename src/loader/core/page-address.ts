const { protocol, host } = location;
const origin = `${protocol}//${host}`;

/** An address that leaves out its start, or is relative to the page, made whole. */
export function completeAddress(address: string) {
  if (address[0] !== "/") return normalizePath(origin + location.pathname, address);
  return (address[1] === "/" ? protocol : origin) + address;
}

/** Resolves a path that begins with "." against an id or address; any other path stays as it is. */
export function normalizePath(base: string, path: string) {
  if (path[0] !== ".") return path;
  const [, start = "", place] = /^((?:\w+:)?\/\/[^/]*\/?)?(.*)/.exec(base)!;
  const segments = place!.split("/");
  segments.pop();
  for (const segment of path.split("/")) {
    if (segment === "..") segments.pop();
    else if (segment !== ".") segments.push(segment);
  }
  return start + segments.join("/").replace(/\/\/+/, "/");
}
