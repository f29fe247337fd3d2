/*
 * Answers the requests for what an item page shows below its head, and serves two small pages of
 * its own. The JSONP handlers look the item up in the `Catalog` kept in the marketplace's state,
 * and reshape offers into the documents that the page's modules expect. `othersThan` supplies the
 * neighbouring items for the recommendations, their backup, the similar items and the mall
 * description. Reviews go through the gateway instead, where `requireOffer` rejects an unknown
 * item before a page of reviews is made. The catalog is read here, not written.
 */
import type { SimilarItems } from "../../../src/itemdetail/column/off-shelf-drawer.ts";
import type { Recommendations } from "../../../src/itemdetail/column/recommendations.ts";
import type { MallDescription } from "../../../src/itemdetail/description/mall-renderer.ts";
import type { PlainDescription } from "../../../src/itemdetail/description/plain-renderer.ts";
import { recordLogHost } from "../../../src/shared/settings/analytics.ts";
import { recommendationCdnHost, recommendationHost } from "../../../src/shared/settings/item-detail.ts";
import { itemHost } from "../../../src/shared/settings/sites.ts";
import { asString } from "../../../src/shared/values/objects.ts";
import { jsonp, type Marketplace, type Service, type ServiceRequest } from "../../server/api.ts";
import { Catalog } from "../items/catalog.ts";
import { viewUrl } from "../items/images.ts";
import { descriptionHost } from "../items/links.ts";
import { requireOffer } from "../items/service.ts";
import { smallPage } from "../items/small-page.ts";
import { favouriteApis } from "./favourites.ts";
import { questions } from "./questions.ts";
import { reviewPage } from "./reviews.ts";

/**
 * Both the route below and the `defaultBottomUrl` that `recommendations` hands out use this path,
 * so the two can't drift apart.
 */
const backupPath = "/recommend-backup.htm";

/** What stands below an item's head: reviews, questions, recommendations, its description; and favourites. */
export const service: Service = {
  routes: [
    { host: [recommendationCdnHost, recommendationHost], path: "/recommend.htm", handle: recommendations },
    {
      host: recommendationCdnHost,
      path: backupPath,
      // No item has the id "", so this yields the first six food items on sale, in catalog order.
      handle: ({ query }, marketplace) => jsonp(query.callback, { list: othersThan("", 6, marketplace) }),
    },
    { host: recommendationHost, path: "/similar.htm", handle: similarItems },
    { host: descriptionHost, path: "/desc/:itemId", handle: description },
    { host: itemHost, path: "/questions.htm", handle: questionsPage },
    { host: itemHost, path: "/support.htm", handle: supportPage },
  ],
  gatewayApis: [
    ...favouriteApis,
    {
      name: "gatx.lumeria.rateweb.DetailRateService.coronetGetRateList",
      handle(request, marketplace) {
        const { pageSize, pageNum, tag } = request.data;
        // `Number` gives NaN for an absent or malformed value, and `|| 1` turns that, and 0, into
        // 1. A `pageSize` of "20" stays 20.
        const page = { pageSize: Number(pageSize) || 1, pageNum: Number(pageNum) || 1, tag: asString(tag) };
        return reviewPage(requireOffer(request, marketplace), page);
      },
    },
  ],
};

/** The items on sale that follow one in the catalog, food or devices as it is itself. */
function othersThan(itemId: string | undefined, count: number, marketplace: Marketplace) {
  const catalog = marketplace.state(Catalog);
  // Food offers leave `isDevice` undefined, and so does the lookup of an unknown id. An unknown
  // item therefore gets food as its neighbours, not an empty list.
  const offers = [...catalog.values()].filter(
    ({ isDevice }) => isDevice === catalog.get(itemId ?? "")?.isDevice,
  );
  // This is -1 for an unknown id. The slices below then give the whole list once: everything from
  // 0, and nothing before it.
  const at = offers.findIndex(({ goods }) => goods.itemId === itemId);
  // The list wraps around the item and leaves it out: with five offers and the item at 2, the
  // order is 3, 4, 0, 1. Items off the shelf go before the cut to `count`, so they don't use up
  // places. A `count` of NaN, as from an absent `resultSize`, gives an empty list.
  return [...offers.slice(at + 1), ...offers.slice(0, Math.max(at, 0))]
    .filter(({ isOffShelf }) => !isOffShelf)
    .slice(0, count)
    .map(({ goods: { link, image, title, price, listPrice } }) => ({
      url: link,
      img: image,
      title,
      price,
      marketPrice: listPrice,
    }));
}

function recommendations({ query }: ServiceRequest, marketplace: Marketplace) {
  // Without an `appId`, or for an item that isn't in the catalog, the response has no list but the
  // address of the backup, which needs neither.
  const response: Recommendations =
    query.appId && marketplace.state(Catalog).has(query.itemId ?? "")
      ? { list: othersThan(query.itemId, Number(query.resultSize), marketplace) }
      : { defaultBottomUrl: `//${recommendationCdnHost}${backupPath}` };
  return jsonp(query.callback, response);
}

function similarItems({ query }: ServiceRequest, marketplace: Marketplace) {
  // Unlike `recommendations`, this doesn't look whether the item exists. Without an `appId` only
  // `success` changes; the list is still filled. The rest operator takes `img` out of each item,
  // so that the picture appears under `pics` alone.
  const response: SimilarItems = {
    success: !!query.appId,
    resultList: othersThan(query.itemId, Number(query.resultSize), marketplace).map(({ img, ...item }) => ({
      ...item,
      pics: img,
    })),
    acurl: `//${recordLogHost}/srtv.similar.exposure`,
  };
  return jsonp(query.callback, response);
}

function description({ params, query }: ServiceRequest, marketplace: Marketplace) {
  const offer = marketplace.state(Catalog).get(params.itemId ?? "");
  if (!offer) return undefined;
  const { goods } = offer;
  // Both kinds of description are made from these chapters. The pictures are views drawn by the
  // items' image code, under names that `viewUrl` derives from the goods' own image.
  const chapters = [
    {
      title: "从产地来",
      text: `${goods.detail}。不经过中间仓库，下单后从源头直接发出。`,
      image: viewUrl(goods, "close"),
    },
    {
      title: "一件一件挑过",
      text: "每一批都留样抽检，装箱前再由人工过一遍，不合格的不发。",
      image: viewUrl(goods, "table"),
    },
    {
      title: "安心送到家",
      text: "加厚纸箱加缓冲内衬。签收24小时内发现破损，拍照即赔。",
      image: viewUrl(goods, "parcel"),
    },
  ];
  // Texts and images are parallel arrays, so the first text belongs to the first image.
  const plain: PlainDescription = {
    texts: chapters.map(({ text }) => text),
    images: chapters.map(({ image }) => image),
  };
  // The last module asks for 18 neighbours and keeps the final six, the 13th to the 18th after the
  // item. With fewer than 18 it still shows the last six that there are.
  const mall: MallDescription = {
    modules: [
      { key: "custommodule", data: [{ image: goods.image, title: goods.title }] },
      { key: "wpimagetext", data: chapters },
      { key: "shoprecommend", data: othersThan(goods.itemId, 18, marketplace).slice(-6) },
    ],
  };
  return jsonp(query.callback, offer.isMarketplace ? plain : mall);
}

/**
 * The handler takes no request: each item has the same questions, whatever id its link carries.
 * `skipDataOf` builds its teaser from the same list, so the answer counts there agree with this
 * page.
 */
function questionsPage() {
  const sections = questions.map(
    ({ text, answers }) =>
      `<section><h2>${text}</h2>${answers.map((answer) => `<p><small>答</small> ${answer}</p>`).join("")}</section>`,
  );
  return smallPage("问大家", sections.join(""));
}

function supportPage() {
  return smallPage(
    "联系客服",
    "<section><h2>商家客服</h2><p>每天 9:00 至 22:00 在线。</p><p><small>这里是本机环境，没有人应答。</small></p></section>",
  );
}
