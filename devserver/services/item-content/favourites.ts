/*
 * Keeps the favourites of all visitors in one set held by the marketplace, and offers APIs to
 * check, add and remove an entry. Each builds its entry with `entryOf`, so they agree on the
 * format and all need a nick and an offer.
 */
import type { Marketplace } from "../../server/api.ts";
import { requireNick } from "../account/sessions.ts";
import { type ApiRequest, type GatewayApi, GatewayError } from "../gateway/api.ts";
import { requireOffer } from "../items/service.ts";

/** Each entry is "nick itemId". */
export class Favourites extends Set<string> {}

/**
 * The nick is required first, so its error comes before one about the item.
 */
const entryOf = (request: ApiRequest, marketplace: Marketplace, key?: string) =>
  `${requireNick(request, marketplace)} ${requireOffer(request, marketplace, key).goods.itemId}`;

export const favouriteApis: GatewayApi[] = [
  {
    name: "com.vendaro.mcl.fav.checkcollect",
    handle: (request, marketplace) => ({
      isFav: marketplace.state(Favourites).has(entryOf(request, marketplace)),
    }),
  },
  {
    name: "com.vendaro.mcl.fav.addCollect",
    handle(request, marketplace) {
      const favourites = marketplace.state(Favourites);
      const entry = entryOf(request, marketplace);
      // A second add is an error, not a silent success.
      if (favourites.has(entry)) throw new GatewayError("ALREADY_COLLECT::已经收藏");
      favourites.add(entry);
      return {};
    },
  },
  {
    name: "com.vendaro.mcl.fav.delCollects",
    handle(request, marketplace) {
      // Deleting an entry that isn't there does nothing, so a repeated removal gets the same
      // answer.
      marketplace.state(Favourites).delete(entryOf(request, marketplace, "itemIds"));
      return { isFav: false };
    },
  },
];
