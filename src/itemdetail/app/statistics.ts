/*
 * Sends statistics by two routes: plain image requests and records through the page's logger. An
 * item image waits for the product's data, adds the identifying fields and goes out through the
 * held-image function, which parks the request in a shared global map until it is done. Records
 * wait for window.tallyx instead.
 */
import type { RecordKind } from "../../platform/contracts/logger";
import { param } from "../../service/fetch/query-tool";
import { sendImage } from "../../shared/network/beacon";
import { globalsByName } from "../../shared/runtime";
import { appendQuery, joinPairs } from "../../shared/urls/query";
import { queryValue, record } from "../kit";
import type { Product } from "../model/product";
import type { Params } from "../model/sku-types";
import { experimentGroups, loggerCheckIntervalMs } from "./standby-loggers";

export const tabStatisticsIds: Record<string, string | undefined> = {
  "p-desc": "mlumeriadetail.1.7",
  "p-attr": "mlumeriadetail.1.5",
  "p-review": "mlumeriadetail.1.8",
  "p-summary": "mlumeriadetail.1.13",
  "p-decision": "mlumeriadetail.1.41",
};

export function sendHeldImage(url: string) {
  const name = `jsFeImage_${Date.now()}`;
  // The global entry keeps the request referenced until the callback deletes it; an image that
  // nothing refers to may be collected before it is sent.
  globalsByName[name] = sendImage(url, () => delete globalsByName[name]);
}

/** An image request that names item, seller and visitor. */
export function sendItemImage(product: Product, url: string, params?: Params) {
  product.onLoad(["item", "shopInfo", "userInfo"], ({ categoryId, itemId }, shop, user) => {
    const fields = {
      catid: categoryId,
      itemId,
      rn: queryValue("rn"),
      sellerId: shop.userId,
      uid: user?.userId || "",
    };
    // The fixed fields are spread last, so they win over params of the same name.
    sendHeldImage(appendQuery(url, `${param({ ...params, ...fields })}&_lmr_cache=${Date.now()}`));
  });
}

export function recordWithContext(
  logkey: string,
  params: Params = {},
  method = "XXX",
  kind: RecordKind = "",
) {
  // Until the logger exists, the call repeats itself with the same arguments, so the referrer and
  // experiment groups are read when the record is finally made.
  if (!window.tallyx) {
    setTimeout(recordWithContext, loggerCheckIntervalMs, logkey, params, method, kind);
    return;
  }
  const expGroup = experimentGroups();
  record(
    `/${logkey}`,
    kind,
    joinPairs({ ...params, pre: document.referrer, ...(expGroup && { expGroup }) }),
    method,
  );
}
