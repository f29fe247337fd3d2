/*
 * Answers two questions from the same area map: a JSONP route gives the part of the tree that an
 * area picker has to open, and a gateway call gives the saved addresses with their area names
 * written out. The addresses are the same for each nick; just the name on them differs.
 */
import type { Area } from "../../../src/itemdetail/widgets/area-service.ts";
import { areaServiceHost } from "../../../src/shared/settings/item-detail.ts";
import { jsonp, type Service, type ServiceRequest } from "../../server/api.ts";
import { requireNick } from "../account/sessions.ts";
import { areas, fullName, pathTo, rootAreaId, savedAddresses } from "./areas.ts";

/** Provinces, cities and districts, and the visitor's addresses in them. */
export const service: Service = {
  routes: [{ host: areaServiceHost, path: "/area/info.do", handle: areaInfo }],
  gatewayApis: [
    {
      name: "gatx.lumeria.detail.addresslist",
      handle(request, marketplace) {
        const name = requireNick(request, marketplace);
        return {
          addresses: savedAddresses.map(({ street, ...ids }) => ({
            ...ids,
            name,
            fullAddress: `${fullName(ids.areaId)} ${street}`,
          })),
        };
      },
    },
  ],
};

/** An area and its ancestors come with their children; those children come without theirs. */
function areaInfo({ query: { id, addProvs, all, callback } }: ServiceRequest) {
  // With `all`, the other parameters don't matter. Otherwise an unknown id opens nothing beyond
  // the root, and that only if `addProvs` is "true".
  const opened = all ? [...areas.keys()] : [...(addProvs === "true" ? [rootAreaId] : []), ...pathTo(id)];
  const list: Record<string, Area | undefined> = {};
  for (const each of opened) {
    // Ancestors must come before descendants: opening 330000 writes 330100 without children, and
    // opening 330100 next replaces that entry with the full one. The reverse order would lose its
    // children.
    list[each] = areas.get(each);
    for (const child of areas.get(each)?.children ?? [])
      list[child] = { ...areas.get(child)!, children: undefined };
  }
  return jsonp(callback, { list });
}
