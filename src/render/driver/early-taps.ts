// Buttons of the server's markup can be tapped before their code has come.
import { lostCodeNoticeId } from "../../shared/error-notice";

const buttons = "button,[role=button],[role=tab]";
/** The effects of the render come first, and the scripts of a shell's header, which bind its buttons a little late. */
const answerDelayMs = 100;

interface Tap {
  button: HTMLElement;
  /** Its place, for a floor that is replaced once its code comes. */
  floorId?: string;
  index: number;
}

let waiting: Tap[] = [];

const buttonsOf = (floor?: Element | null) => Array.from(floor?.querySelectorAll<HTMLElement>(buttons) ?? []);

function tapOn(button: HTMLElement): Tap {
  const floor = button.closest(".mui-mosaiko-module");
  return { button, floorId: floor?.id, index: buttonsOf(floor).indexOf(button) };
}

function keepTap({ target }: Event) {
  const button = target instanceof Element && target.closest<HTMLElement>(buttons);
  // The last tap counts: it may have come back to the first one's button.
  if (button) waiting = [...waiting.filter((tap) => tap.button !== button), tapOn(button)];
}

/** For a floor that stays in the page as the server made it, since its code is later than that of the others. */
export function keepTaps(floor: Element) {
  floor.addEventListener("click", keepTap);
}

/**
 * Runs after each render: taps on what is alive now get their answer. Floors without code are not in the document
 * while the page renders.
 */
export function answerEarlyTaps(hasHydrated: boolean) {
  if (hasHydrated && window.__earlyTaps) {
    waiting = window.__earlyTaps.map(tapOn);
    // From now on the page answers by itself.
    window.__earlyTaps = undefined;
    document.getElementById(lostCodeNoticeId)?.remove();
  }
  waiting = waiting.filter(({ button, floorId, index }) => {
    const target = button.isConnected
      ? button
      : buttonsOf(floorId ? document.getElementById(floorId) : undefined)[index];
    if (target) setTimeout(() => target.click(), answerDelayMs);
    return !target;
  });
}
