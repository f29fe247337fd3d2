import { readDecodedCookie } from "../../shared/cookies";

/** The visitor's name, whichever way their last response has written it: as "%E5%AE%89" or as "\u5b89". */
const readNick = () => unescape((readDecodedCookie("_nk_") ?? "").replace(/\\u/g, "%u"));

/**
 * A page that waits in the history or in another tab has the prices and the address of whoever opened it. Somebody else
 * who has signed in since gets their own.
 */
export function startOverForOthers() {
  const nick = readNick();
  const check = (event: Event) => {
    if (document.visibilityState !== "visible" || readNick() === nick) return;
    // A tap is no order by whoever has signed in since.
    event.stopPropagation();
    location.reload();
  };
  // A guest may be signing in on this very page. Only when they come back to it, they have done so elsewhere.
  window.addEventListener("pageshow", (event) => (nick || event.persisted) && check(event), true);
  if (!nick) return;
  document.addEventListener("visibilitychange", check);
  // Another window and an app's own sign-in may leave this page in view.
  window.addEventListener("click", check, true);
}
