import { readDecodedCookie } from "../../shared/cookies";
import { sessionStore } from "../../shared/storage";
import type { Product } from "../model/product";

const startedForKey = "detail_started_for";

/** The visitor's name, whichever way their last response has written it: as "%E5%AE%89" or as "\u5b89". */
const readNick = () => unescape((readDecodedCookie("_nk_") ?? "").replace(/\\u/g, "%u"));

/**
 * A page that waits in the history or in another tab has the prices and the address of whoever opened it. Somebody else
 * who has signed in since gets their own.
 */
export function startOverForOthers(product: Product) {
  const nick = readNick();
  const startedFor = sessionStore.get(startedForKey);
  sessionStore.remove(startedForKey);
  let hasAddress = false;
  product.onChange("addressId", (addressId) => {
    hasAddress = !!addressId;
  });

  const check = (event: Event) => {
    const latest = readNick();
    // Where an app writes another name after each load, starting over for it again would never end.
    if (document.visibilityState !== "visible" || latest === nick || latest === startedFor) return;
    if (event.type === "click") {
      // Whose session has ended signs in on the way, and keeps the choice. But an address may be somebody else's then.
      if (!latest && !hasAddress) return;
      // A tap is no order by whoever has signed in since.
      event.stopPropagation();
    }
    sessionStore.set(startedForKey, latest);
    location.reload();
  };
  // A guest may be signing in on this very page. Only when they come back to it, they have done so elsewhere.
  window.addEventListener("pageshow", (event) => (nick || event.persisted) && check(event), true);
  if (!nick) return;
  document.addEventListener("visibilitychange", check);
  // Another window and an app's own sign-in may leave this page in view.
  window.addEventListener("click", check, true);
}
