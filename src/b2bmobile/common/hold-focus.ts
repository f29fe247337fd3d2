/** Moves the focus into a modal dialog, and keeps the Tab key inside it. The returned function gives it back. */
export function holdFocus(dialog: HTMLElement) {
  const opener = document.activeElement;
  dialog.tabIndex = -1;
  dialog.style.outline = "none";
  dialog.focus({ preventScroll: true });
  dialog.onkeydown = (event) => {
    if (event.key !== "Tab") return;
    const stops = [...dialog.querySelectorAll<HTMLElement>("button, [tabindex]")];
    if (event.shiftKey) stops.reverse();
    if (event.target !== dialog && event.target !== stops[stops.length - 1]) return;
    event.preventDefault();
    stops[0]?.focus();
  };
  return () => {
    if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
  };
}
