// Phones report a double tap as two taps. When the first one closes what it hits, the second is not for what lay below.

const doubleTapMs = 300;
/** A finger doesn't come down twice on the same point. */
const fingerPx = 40;

let latest: MouseEvent | undefined;
/** Runs while taps are held back that are further ones on the same place. */
let timer: number | undefined;

/** To be called when something opens. What has opened it may be tapped at once after a key or the way back closes it. */
export function followTaps() {
  if (!timer) latest = undefined;
  for (const type of ["mousedown", "click"] as const) addEventListener(type, follow, true);
}

/** To be called when that has closed, or has changed under the finger. Taps elsewhere, swipes and keys go on. */
export function holdSecondTap() {
  clearTimeout(timer);
  timer = window.setTimeout(endHold, doubleTapMs);
}

function endHold() {
  clearTimeout(timer);
  timer = undefined;
}

function follow(event: MouseEvent) {
  const { type, clientX, clientY, detail } = event;
  // Keys and scripts click without a count.
  if (!detail) return;
  if (timer && latest && Math.hypot(clientX - latest.clientX, clientY - latest.clientY) < fingerPx) {
    event.preventDefault();
    event.stopPropagation();
    // Impatient fingers tap more than twice.
    holdSecondTap();
  } else if (type === "click") {
    endHold();
    latest = event;
  }
}
