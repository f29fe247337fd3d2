/**
 * A browser finds and opens its fonts when it first lays out text in them, which would be in the task that renders
 * the first screen. On a page that is still empty, this has it done while the libraries download.
 */
export default function warmUpFonts() {
  const root = document.getElementById("root")!;
  if (root.firstChild) return;
  root.innerHTML = [400, 500, 700, 800]
    .map((weight) => `<p style="font-weight:${weight}">年货 ¥1</p>`)
    .join("");
  root.getBoundingClientRect();
  root.textContent = "";
}
