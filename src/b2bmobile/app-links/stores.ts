import {
  androidPackage,
  appGalleryCode,
  appGalleryHost,
  appGallerySignature,
  appStoreHost,
  appStoreId,
  appStoreProviderToken,
  playStoreHost,
} from "../../shared/settings/b2b";
import { secureScheme } from "../../shared/settings/url-parts";
import { joinPairs } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";

export const appStoreUrl = `${secureScheme}//${appStoreHost}/app/apple-store/id${appStoreId}?pt=${appStoreProviderToken}&ct=MSite&mt=8`;
export const playStoreUrl = `${secureScheme}//${playStoreHost}/store/apps/details`;

interface Vendor {
  userAgent: RegExp;
  /** Opens the vendor's store; the query follows. */
  marketScheme: string;
  /** The app's page in a store that takes no referrer. */
  appLink?: string;
}

const vendors: Vendor[] = [
  { userAgent: /\([^)]*Android[^)]*(MI|Mi|Redmi)[^)]*\)/, marketScheme: "mimarket://details?" },
  {
    userAgent: /\([^)]*Android[^)]*(HUAWEI|HONOR)[^)]*\)/i,
    marketScheme: "appmarket://details?",
    appLink: `${secureScheme}//${appGalleryHost}/appDetail?channelId=MSite&referrer=MSite&id=${appGalleryCode}&s=${appGallerySignature}&detailType=0&v=`,
  },
];

/** What the store hands to the app on its first start. */
interface Referrer {
  clickId: string;
  pageId: string;
  cna: string | undefined;
  scene: string;
  deepLink: string;
  campaign?: string;
}

function storeQuery({ clickId, pageId, cna, scene, deepLink, campaign }: Referrer) {
  const utm = [
    `click_id%3D${clickId}`,
    "utm_source%3DmSite",
    ...(campaign === undefined ? [] : [`utm_campaign%3D${campaign}`]),
    `utm_medium%3D${clickId}`,
    `__sceneInfo%3D${encodeText(scene)}`,
  ];
  const click = {
    schema: encodeText(deepLink),
    click_id: clickId,
    cna,
    pageid: pageId,
    clickTime: Date.now(),
  };
  return `id=${androidPackage}&referrer=${utm.join("%26")}${encodeText(`&${joinPairs(click)}`)}`;
}

/** Android's stores in the order to try them. `vendorLink` is empty on a phone whose maker has no store. */
export function buildMarketLinks(referrer: Referrer, userAgent = navigator.userAgent) {
  const query = storeQuery(referrer);
  const vendor = vendors.find((vendor) => vendor.userAgent.test(userAgent));
  const googleLink = `${playStoreUrl}?${query}`;
  return {
    googleLink,
    vendorLink: vendor ? (vendor.appLink ?? vendor.marketScheme + query) : "",
    appLink: vendor?.appLink ?? googleLink,
  };
}
