type Change = "Appear" | "Disappear";

const wanted = new Set<Change>();

/** From now on the page hears each time the container shows it, or covers it; at first that it stands there. */
export function tellPageAppears(change: Change) {
  wanted.add(change);
  if (change === "Appear") setTimeout(tell, 0, change);
}

function tell(change: Change) {
  if (!wanted.has(change)) return;
  // The container has had both spellings.
  document.dispatchEvent(new Event(`onTavrixPage${change}`));
  document.dispatchEvent(new Event(`onTAVRIXPage${change}`));
}

document.addEventListener("visibilitychange", () => {
  const isShown = document.visibilityState === "visible";
  document.dispatchEvent(new Event(`BZQ.Event.APP.${isShown ? "Active" : "Background"}`));
  tell(isShown ? "Appear" : "Disappear");
});
