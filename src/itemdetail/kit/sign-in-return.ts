// What the page still has to do or to show when the buyer returns from the sign-in page. It stays in this tab's storage
// while they are away.
import { whenBack } from "../../shared/departure";
import { ageMs, sessionStore } from "../../shared/storage";
import { isOwnHost } from "../../shared/urls/domains";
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

/** Gives the data once at most, only to the page of its item, and to a buyer who comes straight from the sign-in. */
export function takeOnReturn(kind: Kind, itemId: unknown) {
  const { data, time } = asRecord(parseJson(sessionStore.get(storageKeys[kind])));
  sessionStore.remove(storageKeys[kind]);
  return isObject(data) &&
    !isBack() &&
    isFromSignIn() &&
    data.itemId === String(itemId) &&
    ageMs(time) < maxAgeMs
    ? data
    : undefined;
}

/** Its last step may be another maker's page. Any other page of ours means that the buyer has gone elsewhere meanwhile. */
function isFromSignIn() {
  const host = /^https?:\/\/([^/:]+)/.exec(document.referrer)?.[1];
  return !!host && (!isOwnHost(host) || /login|pass|auth/.test(host));
}
