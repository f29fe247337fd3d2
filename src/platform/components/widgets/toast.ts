const shortDurationMs = 2000;

/** The first is on the screen. */
const queue: { text: string; durationMs: number }[] = [];

/** Shows a line of text above everything else, after those that were asked for earlier. */
export function showToast(text: string, durationMs = shortDurationMs) {
  if (queue.push({ text, durationMs }) === 1) showFirst();
}

function showFirst() {
  const [first] = queue;
  if (!first) return;
  const toast = document.createElement("div");
  toast.className = "vyxa-toast";
  toast.setAttribute("role", "alert");
  toast.textContent = first.text;
  document.body.appendChild(toast);
  setTimeout(() => {
    toast.remove();
    queue.shift();
    showFirst();
  }, first.durationMs);
}
