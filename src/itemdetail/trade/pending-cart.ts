// A cart request that had to wait for a sign-in. It stays in this tab's storage while the buyer is away.

import { sessionStore } from "../../shared/storage";
import { asRecord, isObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { isBack } from "../kit";
import type { Params } from "../model/sku-types";

const storageKey = "detail_pending_cart";
const maxAgeMs = 10 * 60_000;

export function keepPendingCart(data: Params) {
  sessionStore.set(storageKey, JSON.stringify({ data, time: Date.now() }));
  // The page itself is shown again only when the buyer turns back.
  window.addEventListener("pageshow", ({ persisted }) => persisted && sessionStore.remove(storageKey));
}

/** Gives the request once at most, only to the page of its item, and not to a buyer who has turned back. */
export function takePendingCart(itemId: unknown) {
  const { data, time } = asRecord(parseJson(sessionStore.get(storageKey)));
  sessionStore.remove(storageKey);
  return isObject(data) && !isBack() && data.itemId === String(itemId) && Date.now() - Number(time) < maxAgeMs
    ? data
    : undefined;
}
