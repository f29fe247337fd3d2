// The site's own script. It runs before the footer, and only connects the page with it.
import { addScript } from "../../src/shared/network/script-element";

/** Without the footer, the library starts after this long all the same. */
const footerTimeoutMs = 3000;

/** The library's force dialog waits for its turn only if the footer's queue is there before it. */
function loadLibraryAfterFooter(url: string) {
  new Promise((resolve) => {
    document.addEventListener("POPUP_MANAGER_READY", resolve);
    setTimeout(resolve, footerTimeoutMs);
  })
    .then(() => addScript(url).loaded)
    .catch(console.error);
}

function connectInbox(inbox: Element) {
  window.__MessengerNotice?.(inbox.querySelector("#notice") ?? undefined);
  // Who opens a conversation is likely to come back for the reply.
  inbox.addEventListener("toggle", () => window.__PushAndPwaSdk?.(), true);

  const notifyButton = inbox.querySelector<HTMLButtonElement>("#notify");
  if (!notifyButton) return;
  const report = (outcome: "done" | "failed") => {
    notifyButton.textContent = notifyButton.dataset[outcome] ?? "";
  };
  notifyButton.hidden = false;
  notifyButton.onclick = () =>
    window.__notifier?.subscribe("chat", true).then(
      () => report("done"),
      () => report("failed"),
    );
}

const libraryUrl = document.currentScript?.dataset.library;
if (libraryUrl) loadLibraryAfterFooter(libraryUrl);

const inbox = document.getElementById("inbox");
if (inbox) document.addEventListener("NOTIFICATION_IS_ARRANGED", () => connectInbox(inbox));

navigator.serviceWorker?.register("/service-worker.js").catch(console.error);
