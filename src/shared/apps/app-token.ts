/** The group's app that shows the page, by its web view: `OrvqApp(VNDQ/10.2.0)`; `VNDQ-PD` on tablets. */
export function appToken(userAgent = navigator.userAgent) {
  const found = /OrvqApp\(([^/)]+)\/([\d.]+)/i.exec(userAgent);
  return found && { name: found[1]!, version: found[2]! };
}

/** The version of the container Breezel that the page runs in. */
export function containerVersion(userAgent = navigator.userAgent) {
  return /Breezel[/ ]([\d._]+)/i.exec(userAgent)?.[1];
}
