import { readCookie } from "../../shared/cookies";

/**
 * A page that waits in the history or in another tab has the prices and the address of whoever opened it. Somebody else
 * who has signed in since gets their own.
 */
export function startOverForOthers() {
  const readNick = () => readCookie("_nk_");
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
