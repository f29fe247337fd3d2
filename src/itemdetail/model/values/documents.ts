// The values that are parts of the two documents.
import { brandSellerCodes } from "../../../shared/settings/item-detail";
import { pageQuery, readFailure, withoutNulls } from "../../kit";
import type { ModuleEntry, Seller } from "../documents";
import type { Product } from "../product";
import type { Services } from "../sku-types";

declare module "../../../platform/contracts/loader" {
  interface PageConfig {
    /** When the item's documents arrived, in epoch milliseconds. */
    data_start?: number;
  }
}

/** Roughly the time that the documents were under way. */
const transferMs = 100;

export function defineDocumentValues(product: Product) {
  defineItem(product);
  defineVisitor(product);
  defineOffers(product);
  defineSlots(product);
}

function defineItem(product: Product) {
  const { once, follow } = product.definitions();
  // Merges whole top-level fields, so an `item` in the skip data replaces the detail one outright.
  // The value `item` below joins the two field by field instead.
  once("wData", ["detailData", "skipData"], (detail, skip) => ({ ...detail, ...skip }));
  follow("item", ["detailData", "skipData"], (detail, skip) => ({
    ...detail.item,
    ...withoutNulls(skip.item),
  }));
  once("seller", ["detailData"], ({ seller }) => seller ?? {});
  once("shopInfo", ["seller"], ({ userId, shopIcon, shopName, shopUrl, allProduct, evaluates }) => ({
    ...{ userId, shopIcon, shopName, shopUrl, allProduct, evaluates },
    ...{ hideDsr: null, hideAllProduct: null, hideShopLink: null },
  }));
  // Tags count only while enabled. The empty object lets readers take out single flags without a
  // test.
  once("tags", ["detailData"], ({ tags }) => (tags?.enable && tags.tags) || {});
  // A list in the skip data wins unless it's empty, and it needs no `enable` flag as the detail
  // document's does.
  once("modules", ["detailData", "skipData"], ({ modules }, skip) =>
    skip.modules?.length ? skip.modules : (modules?.enable && modules.modules) || [],
  );
  once("bizCode", ["modules", "currentService", "seller"], businessCode);
  once("jumpUrl", ["detailData"], ({ jumpUrl }) => jumpUrl ?? {});
  once("apis", ["jumpUrl"], ({ apis }) => apis ?? undefined);
  product.add("optionalApis", {
    load(deliver) {
      // The empty object has to go first. It lets readers such as `SoldAreas` go on without
      // waiting for `apis`, and if delivered after `onChange` it could replace the real ones.
      deliver({});
      product.onChange("apis", (apis) => deliver(apis ?? {}));
    },
  });
  once("detailDesc", ["detailData"], ({ detailDesc }) => detailDesc ?? {});
  follow("props", ["detailData"], ({ props }) => props);
  once("rate", ["detailData"], ({ rate }) => rate ?? null);
  once("traceDatas", ["detailData"], ({ traceDatas }) => traceDatas ?? {});
  once("isBundleItem", ["detailData"], ({ isBundleItem }) => isBundleItem ?? false);
  // Read from the document itself, so it can be true even when `tags` is empty for want of
  // `enable`.
  once("isDezuvad", ["detailData"], ({ tags }) => tags?.tags?.isDezuvad ?? false);
  once("isPickupStore", ["tags"], ({ isDianZiMendian }) => isDianZiMendian ?? false);
  once("isDownShelf", ["skipData"], ({ isDownShelf }) => isDownShelf ?? false);
  follow("feature", ["skipData"], ({ feature }) => feature ?? {});
  once("juData", ["skipData"], ({ juData }) => juData ?? {});
  follow("itemTip", ["skipData"], ({ itemTip }) => itemTip ?? {});
  once("moduleScene", ["skipData"], ({ layout }) => layout?.moduleScene ?? {});
  once("certification", ["skipData"], ({ certification }) => certification ?? null);
  once("consumerProtection", ["skipData"], ({ consumerProtection }) => consumerProtection ?? {});
  once("globalSell", ["skipData"], ({ otherInfo }) => otherInfo?.systemTime ?? Date.now());
  // The server's time brought up to now. With `data_start` at 1000, the browser's clock at 1400
  // and a server time of 5000, it gives 400 + 5000 + 100 = 5500. Without `data_start` the elapsed
  // time counts as 0. Given a server time, only the difference between two browser times enters,
  // so a clock that is set wrong does no harm.
  once("systemTime", ["skipData"], ({ otherInfo }) => {
    const now = Date.now();
    const elapsedMs = now - (window.g_config?.data_start || now);
    return elapsedMs + Number(otherInfo?.systemTime ?? now) + transferMs;
  });
  once("sellCount", ["item"], (item) => item.vagueSellCount ?? item.sellCount ?? null);
  follow("module-adds/index", ["delivery", "sellCount"], (delivery, sellCount) => ({
    postage: delivery.postage,
    sellCount: sellCount ?? delivery.sellCount,
    from: delivery.from,
  }));
}

/**
 * Later rules overrule earlier ones: `brandSellerCodes` beats the service, the service beats the
 * modules, and among the modules the last match counts. A deposit module followed by a juran one
 * gives JZ_juran; with the service 高级定制 as well, the code is ISV.
 */
function businessCode(modules: ModuleEntry[], { allServices }: Services, { userId = "" }: Seller) {
  let code = "";
  for (const { key } of modules) {
    if (key?.includes("juran-toshop-mod")) code = "JZ_juran";
    if (key?.includes("deposit")) code = "JZ_deposit";
  }
  if (allServices?.some(({ name }) => name === "高级定制")) code = "ISV";
  return brandSellerCodes[userId] ?? code;
}

function defineVisitor(product: Product) {
  const { once, follow } = product.definitions();
  once("buyer", ["skipData"], ({ buyer }) => ({ ...buyer }));
  // Only an explicit false discards the data; a missing `success` passes.
  follow("userInfo", ["skipData"], ({ userInfo }) => (userInfo?.success !== false && userInfo) || null);
  // Takes true or false from a user id if there is one, else asks `Orvq`. That leads to true, to
  // null where the answer points to no login, and to no delivery at all after other failures.
  product.add("isLogin", {
    load(deliver) {
      // Counts up with each new `userInfo`, even one that has an id. If check 1 is still under way
      // when the second user info arrives, its late answer no longer matches and is dropped
      // instead of overwriting the newer result.
      let latestCheck = 0;
      product.onChange("userInfo", (userInfo) => {
        const check = ++latestCheck;
        // An id of null or 0 means not logged in, as `Number` makes 0 of both.
        if (userInfo?.userId !== undefined) deliver(Number(userInfo.userId) > 0);
        else
          window.Orvq?.isLogin((result) => {
            if (check !== latestCheck) return;
            if (result.isLogin) deliver(true);
            // A check that has failed says nothing of the visitor. Nobody waits for it for long.
            else if (!result.errorCode || readFailure(result).needsLogin) deliver(null);
          });
      });
    },
  });
  // The item's count is written last and replaces one in `delivery`.
  follow("delivery", ["skipData", "item"], ({ delivery }, { sellCount }) => ({ ...delivery, sellCount }));
  follow("soldArea", ["skipData"], ({ addressData }) => addressData ?? {});
  follow("areaId", ["delivery"], ({ areaId }) => areaId ?? null);
  once("addressId", ["trade"], ({ buyParam }) => buyParam?.addressId ?? null);
}

function defineOffers(product: Product) {
  const { once, follow } = product.definitions();
  follow("trade", ["skipData", "detailData"], (skip, { trade }) => ({
    buyText: trade?.buyText,
    cartText: trade?.cartText,
    ...withoutNulls(skip.trade),
  }));
  follow("price", ["skipData"], ({ price }) => price ?? {});

  // An empty object rather than null, since the values below destructure it.
  follow("vertical", ["skipData"], ({ vertical }) => vertical ?? {});
  follow("disabledItem", ["vertical"], ({ disabledItem }) => disabledItem ?? null);
  follow("presale", ["vertical"], ({ presale }) => presale ?? {});
  // Any status makes a presale, 0 included: only its absence says no.
  follow("isPreSale", ["presale"], ({ status }) => status !== undefined);
  once("askAll", ["vertical"], ({ askAll }) => askAll ?? {});
  once("vqdz", ["vertical"], ({ vqdz }) => vqdz ?? {});
  once("meiLiHui", ["vertical"], ({ meiLiHui }) => meiLiHui ?? {});
  once("pinTuan", ["vertical"], ({ pinTuan }) => pinTuan ?? null);
  once("inter", ["vertical"], ({ inter }) => inter ?? {});

  once("entrances", ["skipData"], ({ resource }) => resource?.entrances ?? {});
  once("pinTuanInfo", ["entrances"], ({ pinTuanInfo }) => pinTuanInfo ?? null);
  once("pricedCoupon", ["entrances"], ({ pricedCoupon }) => pricedCoupon ?? null);
  once("double11Banner", ["skipData"], ({ resource }) =>
    resource?.entrances ? resource.entrances.double11Banner : {},
  );
  follow("bigPromotion", ["skipData"], ({ resource }) => resource?.bigPromotion ?? {});
  follow("newBigPromotion", ["skipData"], ({ resource }) => resource?.newBigPromotion ?? {});
  follow("relatedAuctions", ["skipData"], ({ resource }) => (resource ? resource.relatedAuctions : null));
  follow("coupon", ["skipData"], ({ resource }) => resource?.coupon ?? null);
  // Shops of type C have their promotions read from `resource`, the others from `price`.
  follow(
    "shopProm",
    ["seller", "skipData"],
    ({ shopType }, { resource, price }) => (shopType === "C" ? resource : price)?.shopProm ?? null,
  );
}

/**
 * Values with no source in the two documents get their start here, so that what depends on them
 * can be worked out from the outset.
 */
function defineSlots(product: Product) {
  const { fixed } = product.definitions();
  fixed("amount", 1);
  fixed("chosenAddress", null);
  fixed("currentInstallment", {});
  fixed("feTrade", { cartParams: null, cartExParams: null, buyParams: null, buyExParams: null });
  // While these are null, the item's own stock text and prices apply. `skuSummary`, `limitInfo`
  // and the price values take them into account once they're set.
  fixed("3rdExtraInfo", { amount: null, servicePrice: null, price: null });
  fixed("actionBar", {
    hideCHVQ: null,
    hideShop: null,
    hideFav: null,
    hideCartLink: null,
    cartLink: null,
    shopLink: null,
  });
  fixed("state", pageQuery());
  fixed("tradeResult", null);
  fixed("etm", null);
  fixed("etParams", null);
  fixed("openExParams", null);
  fixed("pickupPoint", null);
  fixed("carSoldStore", null);
  fixed("carSoldFenqi", null);
}
