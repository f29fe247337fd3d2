import { decode, query, unparam } from "../../service/fetch/query-tool";
import { attempt } from "../../shared/guarded";
import { flatMap, flatten } from "../../shared/values/arrays";
import type { Product } from "../model/product";
import { joinPairs } from "../model/sku-pairs";
import type { Params } from "../model/sku-types";

/** Keeps the choice in the URL, so that it survives a reload, a sign-in and being shared. */
export function keepSkuInUrl(product: Product) {
  product.onChange(["selectedSku", "selectedSkuProp"], (sku, choice) =>
    product.update("state", {
      load: (state, set) =>
        set({ ...state, skuId: sku?.skuId ?? null, sku_properties: sku ? null : joinPairs(choice) }),
    }),
  );
  product.onChange("state", showInUrl);
  // The entry that the visitor comes back to has the choice of an earlier moment.
  window.addEventListener("popstate", () => product.onLoad("state", showInUrl));
}

function showInUrl(state: Params) {
  const newQuery = queryOf(state);
  const url = location.href.replace(/[?#].*/, "") + (newQuery && `?${newQuery}`) + location.hash;
  // Safari refuses more than a hundred in thirty seconds: https://bugs.webkit.org/show_bug.cgi?id=156115
  attempt(() => history.replaceState(history.state, "", url));
}

/** What isn't UTF-8 can't be decoded, and so not encoded again either: it stays as the URL has it. */
function undecodedPairs() {
  const pairs = query()
    .split("&")
    .filter((pair) => attempt(() => decode(pair)) === undefined);
  // Where two are the same, the first counts.
  return new Map(pairs.reverse().map((pair) => [JSON.stringify(Object.entries(unparam(pair))[0]), pair]));
}

function queryOf(state: Params) {
  // Only what would change the query's meaning, so that "1:2;3:4" stays readable. Orders take a link's own values from
  // the URL, but none with a bare "=", so an encoded one stays encoded.
  const special = /%3D/i.test(location.search) ? /[%&#+=\s]/g : /[%&#+\s]/g;
  const encode = (text: unknown) => String(text).replace(special, encodeURIComponent);
  const undecoded = undecodedPairs();
  const pairOf = (key: string, value: unknown) =>
    undecoded.get(JSON.stringify([key, value])) ?? `${encode(key)}=${encode(value)}`;
  return flatMap(Object.entries(state), ([key, values]) =>
    values || values === 0 ? flatten([values]).map((value) => pairOf(key, value ?? "")) : [],
  ).join("&");
}
