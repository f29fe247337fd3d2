const durationMs = 2000;

/** The first is on the screen. */
const queue: string[] = [];

/** Shows a line of text above everything else, after those that were asked for earlier. */
export function showToast(text: string) {
  if (queue.push(text) === 1) showFirst();
}

function showFirst() {
  const [text] = queue;
  if (text === undefined) return;
  const toast = document.createElement("div");
  toast.className = "vyxa-toast";
  toast.setAttribute("role", "alert");
  toast.textContent = text;
  document.body.appendChild(toast);
  setTimeout(() => {
    toast.remove();
    queue.shift();
    showFirst();
  }, durationMs);
}
