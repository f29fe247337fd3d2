type Change = "Appear" | "Disappear";

const subscribed = new Set<Change>();

/**
 * From now on the page gets an event each time the app shows it, or covers it. It counts as just shown, once, however
 * many of its modules ask for that.
 */
export function reportVisibility(change: Change) {
  if (change === "Appear" && !subscribed.has(change)) setTimeout(dispatch, 0, change);
  subscribed.add(change);
}

/** Switching the browser's tab stands for sending the app to the background. */
export function watchVisibility() {
  document.addEventListener("visibilitychange", () => {
    const isVisible = document.visibilityState === "visible";
    document.dispatchEvent(new Event(`BZQ.Event.APP.${isVisible ? "Active" : "Background"}`));
    dispatch(isVisible ? "Appear" : "Disappear");
  });
}

function dispatch(change: Change) {
  if (!subscribed.has(change)) return;
  // The container has had both spellings.
  document.dispatchEvent(new Event(`onTavrixPage${change}`));
  document.dispatchEvent(new Event(`onTAVRIXPage${change}`));
}
