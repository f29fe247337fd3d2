/** Puts our editors' markup into a floor. Without it the shell's placeholder stays, and says so at once. */
export function fillFloor(content: Element | null, markup?: unknown) {
  if (!content) return;
  if (markup && typeof markup === "string") content.innerHTML = markup;
  else content.classList.add("floor-failed");
}
