import { asRecord } from "../../../shared/values/objects";

const methods =
  "assert clear count debug dir dirxml error exception group groupCollapsed groupEnd info log markTimeline profile profiles profileEnd show table time timeEnd timeline timelineEnd timeStamp trace warn";

/** Pages silence the console by replacing it, and call methods that only some browsers ever had. */
export function shimConsole() {
  const members = asRecord(window.console);
  members.memory ||= {};
  for (const name of methods.split(" ")) members[name] ||= () => {};
  Object.assign(window, { console: members });
}
