/** Calls back at each change of the page's visibility, until the returned function is called. */
export function watchVisibility(onChange: (isVisible: boolean) => void) {
  const listener = () => onChange(!document.hidden);
  document.addEventListener("visibilitychange", listener, true);
  return () => document.removeEventListener("visibilitychange", listener, true);
}

/** Calls back each time the page is hidden, until the returned function is called. */
export const watchHiding = (onHidden: () => void) =>
  watchVisibility((isVisible) => {
    if (!isVisible) onHidden();
  });
