/*
 * Serves the item page and the requests that refresh what it shows. `itemPage` renders the built
 * shell and writes two documents into it, one about the item and one for this visitor; `skipData`
 * and the gateway's detail call give the second again when, for example, the area changes.
 * `visitorOf` settles for all three who is looking and from where. The cookie that `skipData` sets
 * carries the chosen area over to the next page load. Sold areas and the parts of a bundle have
 * handlers of their own.
 */
import { createHash } from "node:crypto";
import { inlineJson } from "../../../build/escape.ts";
import { documentsMarker } from "../../../pages/item-detail/server.ts";
import { documentHeaders } from "../../../server-render/api.ts";
import type { SoldAreasResponse } from "../../../src/itemdetail/model/sold-areas.ts";
import type { BundleResponse } from "../../../src/itemdetail/model/values/bundle.ts";
import { serviceWorkerPath } from "../../../src/itemdetail/page-parts.ts";
import { globalItemHost, skipDataHost } from "../../../src/shared/settings/item-detail.ts";
import { mallActivityHost } from "../../../src/shared/settings/mall.ts";
import { itemPageHosts, mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { asRecord, asString } from "../../../src/shared/values/objects.ts";
import { parseJson } from "../../../src/shared/values/parse-json.ts";
import {
  html,
  jsonp,
  type Marketplace,
  redirect,
  type Service,
  type ServiceRequest,
  script,
} from "../../server/api.ts";
import { nickOf } from "../account/sessions.ts";
import { appOfUserAgent } from "../apps/apps.ts";
import { showInApp } from "../apps/show-in-app.ts";
import { areas, defaultAreaId } from "../areas/areas.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { Catalog } from "./catalog.ts";
import { detailDataOf, skuBaseOf } from "./detail-data.ts";
import { drawings } from "./images.ts";
import { inventoriesOf, skipDataOf, type Visitor } from "./skip-data.ts";
import { smallPage } from "./small-page.ts";
import { storeChooserPage, stores } from "./store-chooser.ts";

const host = [...itemPageHosts, globalItemHost];
/** The area that the visitor chose last. */
const areaCookie = "item_area";

/** The item page with its two documents, and the services that keep them current. */
export const service: Service = {
  routes: [
    { host, path: "/item.htm", handle: itemPage },
    { host, path: serviceWorkerPath, handle: serviceWorker },
    { host: skipDataHost, path: "/mobile/queryH5Detail.htm", handle: skipData },
    { host: skipDataHost, path: "/json/detailSelectCity.do", handle: soldAreas },
    { host: mallActivityHost, path: "/wow/dezuvad/act/period-delivery", handle: storeChooserPage },
    imageRoute("item", drawings),
  ],
  gatewayApis: [
    { name: "gatx.lumeria.detail.bundleitem", handle: bundleItems },
    {
      name: "gatx.lumeria.detail.getcommondetail",
      // `exParams` is itself JSON within the request's data, and the answer is nested likewise:
      // the document goes out as a string in `value`, to be parsed once more by the page. Unlike
      // `skipData`, this sets no area cookie.
      handle(request, marketplace) {
        const visitor = visitorOf(request, marketplace, asRecord(parseJson(request.data.exParams)));
        const skip = skipDataOf(requireOffer(request, marketplace), visitor, marketplace.state(Catalog));
        return { ModuleDatas: { apiStack: { value: JSON.stringify(skip) } } };
      },
    },
  ],
};

/** The item that a gateway request names. */
export function requireOffer(request: ApiRequest, marketplace: Marketplace, key = "itemId") {
  // Other services' gateway calls use this too, with `key` for requests that name the item
  // differently. JSONP routes read the catalog directly instead, since a `GatewayError` belongs to
  // the gateway.
  const offer = marketplace.state(Catalog).get(requiredString(request, key));
  if (!offer) throw new GatewayError("FAIL_BIZ_ITEM_NOT_FOUND::商品不存在");
  return offer;
}

/**
 * Callers pass whatever carries the choice of area and store: the query, the parsed `exParams` or,
 * for a page load, nothing. The values come from the request and are therefore `unknown`.
 */
function visitorOf(
  request: Pick<ServiceRequest, "cookies">,
  marketplace: Marketplace,
  { areaId, storeId }: Record<string, unknown> = {},
): Visitor {
  const nick = nickOf(request, marketplace);
  // The user id is the first four bytes of the nick's SHA-256 as an unsigned number, so a nick
  // keeps its id across requests without any table. For the area, the request comes before the
  // cookie and the cookie before the default; an id that `areas` doesn't know is passed over. A
  // store id without a match leaves `storeName` undefined.
  return {
    userId: nick ? createHash("sha256").update(nick).digest().readUInt32BE() : 0,
    areaId:
      [asString(areaId), request.cookies[areaCookie] ?? ""].find((id) => areas.has(id)) ?? defaultAreaId,
    storeName: stores.find((store) => store.storeId === storeId)?.name,
  };
}

async function itemPage(request: ServiceRequest, marketplace: Marketplace) {
  const { url, query, headers } = request;
  // The page's gateway requests go over https, and only a page of that scheme sends the session along.
  if (url.protocol === "http:" && !marketplace.localNames)
    return redirect(url.href.replace("http:", "https:"));
  // The redirect has to come first: a page loaded over http would otherwise be complete but unable
  // to make its signed-in gateway requests.
  const catalog = marketplace.state(Catalog);
  const offer = catalog.get(query.id ?? "");
  const shell = (await marketplace.content.pages()).find(({ name }) => name === "item-detail");
  // An unknown item and a build without the "item-detail" page end in the same 404.
  if (!offer || !shell) {
    return smallPage(
      "商品不存在",
      `<section>您查看的商品找不到了。</section><a class="button" href="//${mallHomeHost}/">去逛逛</a>`,
      404,
    );
  }
  // The marketplace's app confirms orders itself.
  const isInApp = (query.as ?? appOfUserAgent(headers["user-agent"])) === "app";
  // An entry without a value gets no assignment at all, so `_DATA_Scene` exists only in the app.
  // An `as` in the query overrides the user agent, which lets a browser ask for either form. The
  // documents' edit hooks can drop their global in the same way by returning undefined.
  const globals = Object.entries({
    _DATA_Detail: detailDataOf(offer),
    _DATA_Mdskip: skipDataOf(offer, visitorOf(request, marketplace), catalog),
    _DATA_Scene: isInApp ? "miniBuy" : undefined,
  }).flatMap(([name, value]) => (value ? `${name} = ${inlineJson(value)};` : []));
  const page = await marketplace.content.renderPage(shell);
  // The replacement is a function because `replace` would interpret sequences such as `$&` in a
  // string, and the documents may contain a dollar sign.
  return html(
    showInApp(
      request,
      page.replace(documentsMarker, () => `<script>\n${globals.join("\n")}\n</script>`),
    ),
    { headers: documentHeaders },
  );
}

/** A worker has to come from the page's own host. */
async function serviceWorker(_request: ServiceRequest, { content }: Marketplace) {
  // The build decides the worker's file name, so the script is found by its id in the manifest. If
  // it hasn't been built, the handler returns undefined.
  const built = (await content.manifest()).scripts.find(({ id }) => id === "item-service-worker");
  const code = built && (await content.file(built.file));
  return code ? script(code) : undefined;
}

function skipData(request: ServiceRequest, marketplace: Marketplace) {
  const { query } = request;
  const catalog = marketplace.state(Catalog);
  const offer = catalog.get(query.itemId ?? "");
  // An area in the query wins over the cookie here, and the cookie is then set to the area that
  // was settled on, not to the raw query value. An unknown id is therefore not stored. For an
  // unknown item nothing is answered and no cookie is set.
  const visitor = visitorOf(request, marketplace, query);
  const cookie = `${areaCookie}=${visitor.areaId};Path=/;Domain=${marketplace.cookieDomain(request)}`;
  return (
    offer && jsonp(query.callback, skipDataOf(offer, visitor, catalog), { headers: { "set-cookie": cookie } })
  );
}

function soldAreas(
  { query: { itemId = "", city = "", callback } }: ServiceRequest,
  marketplace: Marketplace,
) {
  // Undefined for an unknown item, for one that is delivered everywhere, and for a city that isn't
  // served; all three answer with `isSuccess` false. For the cake, city 310100 gives 310101,
  // 310104 and 310115, as numbers.
  const districts = marketplace.state(Catalog).get(itemId)?.soldIn?.[city];
  const response: SoldAreasResponse = {
    isSuccess: !!districts,
    selectCityDO: { regionSoldArea: { soldAreas: districts?.map(Number) } },
  };
  return jsonp(callback, response);
}

function bundleItems(request: ApiRequest, marketplace: Marketplace): BundleResponse {
  const { bundle } = requireOffer(request, marketplace);
  // An item that isn't a bundle answers with `success` false instead of an error. Each part brings
  // its own choices and inventories, and `bundleSkuMap` leads from a combination of the parts'
  // SKUs to the bundle's SKU. A part without choices has an empty `skuBase` and only the inventory
  // under 0.
  return {
    success: !!bundle,
    bundleSkuMap: bundle?.skuMap,
    bundleItemList: bundle?.parts.map((part) => ({
      itemId: part.goods.itemId,
      title: part.goods.title,
      itemImages: { mainImage: part.goods.image },
      skuBase: skuBaseOf(part),
      skuCore: { sku2info: inventoriesOf(part) },
    })),
  };
}
