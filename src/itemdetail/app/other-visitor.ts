import { readCookie } from "../../shared/cookies";

/**
 * A page that waits in the history or in another tab has the prices and the address of whoever opened it. Somebody else
 * who has signed in since gets their own.
 */
export function startOverForOthers() {
  const readNick = () => readCookie("_nk_");
  const nick = readNick();
  if (!nick) return;
  const check = () => {
    if (document.visibilityState === "visible" && readNick() !== nick) location.reload();
  };
  // Not as the page opens: its own first responses may write the cookie anew.
  window.addEventListener("pageshow", ({ persisted }) => persisted && check());
  document.addEventListener("visibilitychange", check);
}
