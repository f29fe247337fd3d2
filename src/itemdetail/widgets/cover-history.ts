// The back button closes the topmost cover: each has an entry in the history, whose state says how many are open there.
import { asRecord } from "../../shared/values/objects";

const depthKey = "covers";

const depthOfEntry = () => Number(asRecord(history.state)[depthKey]) || 0;

/** A page that is loaded on a cover's entry, such as by a reload, has no cover there. */
export function leaveOldCovers() {
  const depth = depthOfEntry();
  if (depth) history.go(-depth);
}

/** Returns the function to call whenever a cover has been opened or closed. */
export function followCovers(countCovers: () => number, closeTopmost: () => void) {
  /** On its way back from the entries of covers that were closed by a tap. */
  let isReturning = false;

  function align() {
    if (isReturning) return;
    const depth = depthOfEntry();
    const count = countCovers();
    for (let next = depth + 1; next <= count; next++)
      history.pushState({ ...asRecord(history.state), [depthKey]: next }, "");
    if (depth <= count) return;
    isReturning = true;
    history.go(count - depth);
  }

  window.addEventListener("popstate", () => {
    if (!isReturning) while (countCovers() > depthOfEntry()) closeTopmost();
    isReturning = false;
    align();
  });
  // A page that was left on its way back never arrived.
  window.addEventListener("pageshow", () => {
    isReturning = false;
  });
  // After the current task, in which another cover may take the place of a closed one.
  return () => setTimeout(align);
}
