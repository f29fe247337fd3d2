/** The first errors tell most. More records would only keep the page and its line busy. */
const maxBurst = 50;
/** A page that goes on failing, each time in another way, sends two records a second. */
const recoveredPerMs = 2 / 1000;

/** Returns whether a page has raised more errors than are sent. `countSent` says how many have been. */
export function createFloodGate(countSent: () => number) {
  let last = { time: Date.now(), sent: countSent(), room: maxBurst };
  return () => {
    const sent = countSent();
    const time = Date.now();
    const left = Math.max(last.room - (sent - last.sent), 0);
    const room = Math.min(left + Math.abs(time - last.time) * recoveredPerMs, maxBurst);
    last = { time, sent, room };
    return room < 1;
  };
}
