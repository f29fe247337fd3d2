// The back button closes the topmost cover: each has an entry in the history, whose state says how many are open there.
import { maxDepartureMs, whenBack, whenUnloading } from "./departure";
import { asRecord } from "./values/objects";

const depthKey = "covers";
/** What closes a cover may also lead to another page. WebKit needs a moment to begin, or drops that for the way back. */
const settleMs = 100;

const depthOfEntry = () => Number(asRecord(history.state)[depthKey]) || 0;

/** With its "#", which is all that a link to the top of the page adds to the URL. */
const fragment = () => location.href.replace(/^[^#]*/, "");

/** A page that is loaded on a cover's entry, such as by a reload, has no cover there. */
export function leaveOldCovers() {
  const depth = depthOfEntry();
  if (depth) history.go(-depth);
}

/** Returns the function to call whenever a cover has been opened or closed. */
export function followCovers(countCovers: () => number, closeTopmost: () => void) {
  /** On its way back from the entries of covers that were closed by a tap. */
  let isReturning = false;
  /** Until then, another page may be under way. Chromium would give it up for the way back, or go on past it. */
  let leavesUntil = 0;
  /** Where closed covers have left entries. After a download, these may stay. */
  let leftoverFragment: string | undefined;

  function align() {
    if (isReturning) return;
    const count = countCovers();
    for (let next = depthOfEntry() + 1; next <= count; next++)
      history.pushState({ ...asRecord(history.state), [depthKey]: next }, "");
    leftoverFragment = depthOfEntry() > count ? fragment() : undefined;
    if (leftoverFragment !== undefined) setTimeout(goBack, settleMs);
  }

  function goBack() {
    const surplus = depthOfEntry() - countCovers();
    if (isReturning || surplus <= 0 || Date.now() < leavesUntil) return;
    isReturning = true;
    history.go(-surplus);
  }

  const leave = () => {
    leavesUntil = Date.now() + maxDepartureMs;
  };

  window.addEventListener("popstate", () => {
    const surplus = depthOfEntry() - countCovers();
    // For the visitor, their step back from such an entry has led nowhere yet. A link within the page has its fragment.
    if (!isReturning && surplus >= 0 && leftoverFragment === fragment()) {
      leave();
      return history.go(-surplus - 1);
    }
    if (!isReturning) while (countCovers() > depthOfEntry()) closeTopmost();
    isReturning = false;
    align();
  });
  whenUnloading(leave);
  // A page that was left on its way back never arrived.
  whenBack(() => {
    isReturning = false;
    leavesUntil = 0;
    align();
  });
  // After the current task, in which another cover may take the place of a closed one.
  return () => setTimeout(align);
}

declare global {
  interface Window {
    /** What closes them, the topmost last. */
    openCovers?: { closers: Set<() => void>; align(): void };
  }
}

function followTogether() {
  const closers = new Set<() => void>();
  function closeTopmost() {
    const close = [...closers].pop()!;
    closers.delete(close);
    close();
  }
  return { closers, align: followCovers(() => closers.size, closeTopmost) };
}

/**
 * The same for a component's cover, as an effect that returns its own clean-up. A page's modules are bundled apart, and
 * several followers would each go back from an entry: so these covers have one, which the first module brings.
 */
export function closeOnBack(isOpen: boolean, close: () => void) {
  const { closers, align } = (window.openCovers ??= followTogether());
  if (isOpen) closers.add(close);
  align();
  return () => {
    closers.delete(close);
    align();
  };
}
