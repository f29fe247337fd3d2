import { guarded } from "../../../shared/guarded";
import { valueAt } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";

const tickMs = 100;

export interface CountdownOptions {
  /** Its `data-config` holds `leftTime` in seconds. Each hand is shown in its element `.clock-<name>`. */
  el: HTMLElement;
  /** Name, base and digits of each hand, from the largest to the tenths of a second. */
  clock: (string | number)[];
}

export default class Countdown {
  private alarms: { seconds: number; callback: () => void }[] = [];

  constructor({ el, clock }: CountdownOptions) {
    const leftSeconds = Number(valueAt(parseJson(el.getAttribute("data-config")), "leftTime")) || 0;
    // Against a deadline, since timers stand still in a hidden page.
    const deadline = Date.now() + leftSeconds * 1000;
    const tick = () => {
      const leftMs = Math.max(0, deadline - Date.now());
      showHands(el, clock, Math.floor(leftMs / tickMs));
      const due = this.alarms.filter(({ seconds }) => leftMs <= seconds * 1000);
      this.alarms = this.alarms.filter((alarm) => !due.includes(alarm));
      for (const { callback } of due) guarded(callback, this);
      if (!leftMs) clearInterval(timer);
    };
    const timer = setInterval(tick, tickMs);
    showHands(el, clock, Math.max(0, leftSeconds * (1000 / tickMs)));
  }

  /** Calls back once, when no more than that is left. */
  notify(seconds: number, callback: () => void) {
    this.alarms.push({ seconds, callback });
  }
}

function showHands(root: HTMLElement, clock: CountdownOptions["clock"], ticks: number) {
  let rest = ticks;
  for (let at = clock.length - 3; at >= 0; at -= 3) {
    const base = Number(clock[at + 1]);
    // The largest hand stops at its base instead of starting over.
    const text = `${at ? rest % base : Math.min(rest, base)}`.padStart(Number(clock[at + 2]), "0");
    const hand = root.querySelector(`.clock-${clock[at]}`);
    if (hand && hand.textContent !== text) hand.textContent = text;
    rest = Math.floor(rest / base);
  }
}
