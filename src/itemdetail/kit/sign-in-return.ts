// What the page still has to do or to show when the buyer returns from the sign-in page. It stays in this tab's storage
// while they are away.
import { whenBack } from "../../shared/departure";
import { ageMs, sessionStore } from "../../shared/storage";
import { asRecord, isObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import type { Params } from "../model/sku-types";
import { isBack } from "./page";

const storageKeys = { cart: "detail_pending_cart", choice: "detail_choice" };
const maxAgeMs = 10 * 60_000;

type Kind = keyof typeof storageKeys;

export function keepForReturn(kind: Kind, data: Params & { itemId: string }) {
  const key = storageKeys[kind];
  sessionStore.set(key, JSON.stringify({ data, time: Date.now() }));
  // The page itself is shown again only when the buyer turns back.
  whenBack(() => sessionStore.remove(key));
}

/**
 * Gives the data once at most, only to the page of its item, and not to a buyer who has turned back. A cart is only for
 * one who comes straight from the sign-in.
 */
export function takeOnReturn(kind: Kind, itemId: unknown) {
  const { data, time } = asRecord(parseJson(sessionStore.get(storageKeys[kind])));
  sessionStore.remove(storageKeys[kind]);
  return isObject(data) &&
    !isBack() &&
    (kind !== "cart" || isFromSignIn()) &&
    data.itemId === String(itemId) &&
    ageMs(time) < maxAgeMs
    ? data
    : undefined;
}

/** Whoever has signed in in another tab is led straight back: then the referrer is this page itself. */
function isFromSignIn() {
  const host = /^https?:\/\/([^/:]+)/.exec(document.referrer)?.[1] ?? "";
  return host === location.hostname || /login|pass|auth/.test(host);
}
