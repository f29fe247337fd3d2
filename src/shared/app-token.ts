/** The group's app that shows the page, as its web view names it: `OrvqApp(VNDQ/10.2.0)`. */
export function appToken(userAgent = navigator.userAgent) {
  const found = /OrvqApp\(([a-z]+)\/([\d.]+)/i.exec(userAgent);
  return found && { name: found[1]!, version: found[2]! };
}

/** The version of the container Breezel that the page runs in. */
export function containerVersion(userAgent = navigator.userAgent) {
  return /Breezel[/ ]([\d._]+)/i.exec(userAgent)?.[1];
}
