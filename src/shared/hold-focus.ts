/**
 * Moves the focus into a modal dialog, and keeps the Tab key inside it; Escape presses the control that closes it.
 * The returned function gives the focus back.
 */
export function holdFocus(dialog: HTMLElement, closeControl?: HTMLElement | null) {
  const opener = document.activeElement;
  dialog.tabIndex = -1;
  dialog.style.outline = "none";
  dialog.focus({ preventScroll: true });
  dialog.onkeydown = (event) => {
    if (event.key !== "Tab") return;
    const stops = [...dialog.querySelectorAll<HTMLElement>("a[href], button, [tabindex]")];
    if (event.shiftKey) stops.reverse();
    if (event.target !== dialog && event.target !== stops[stops.length - 1]) return;
    event.preventDefault();
    stops[0]?.focus();
  };
  // The focus is on the page again once the visitor has tapped beside the dialog, and in one that lies over it.
  const onEscape = ({ key, target }: KeyboardEvent) => {
    const focused = (target as Element).closest?.("[aria-modal=true]");
    if (key === "Escape" && (!focused || focused === dialog)) closeControl?.click();
  };
  document.addEventListener("keydown", onEscape);
  return () => {
    document.removeEventListener("keydown", onEscape);
    if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
  };
}
