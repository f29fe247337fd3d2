import { readDecodedCookie } from "../../shared/cookies";

/** The visitor's name, whichever way their last response has written it: as "%E5%AE%89" or as "\u5b89". */
const readNick = () => unescape((readDecodedCookie("_nk_") ?? "").replace(/\\u/g, "%u"));

/**
 * A page that waits in the history or in another tab has the prices and the address of whoever opened it. Somebody else
 * who has signed in since gets their own.
 */
export function startOverForOthers() {
  const nick = readNick();
  if (!nick) return;
  const check = (event: Event) => {
    if (document.visibilityState !== "visible" || readNick() === nick) return;
    // A tap is no order by whoever has signed in since.
    event.stopPropagation();
    location.reload();
  };
  document.addEventListener("visibilitychange", check);
  // With the tap, since another window and an app's own sign-in may leave this page in view.
  for (const type of ["pageshow", "click"]) window.addEventListener(type, check, true);
}
