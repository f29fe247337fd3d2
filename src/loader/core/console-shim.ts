import { page } from "./page";

// Pages silence the console by replacing it, and call methods that only some browsers ever had.
const names =
  "assert clear count debug dir dirxml error exception group groupCollapsed groupEnd info log markTimeline profile profiles profileEnd show table time timeEnd timeline timelineEnd timeStamp trace warn";

page.console = page.console || {};
page.console.memory = page.console.memory || {};
for (const name of names.split(" ")) page.console[name] = page.console[name] || (() => {});
