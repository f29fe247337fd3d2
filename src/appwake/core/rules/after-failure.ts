import {
  marketplaceAndroidDownloadUrl,
  marketplaceIPadStoreUrl,
  marketplaceIPhoneStoreUrl,
  paymentWebContainerId,
} from "../../../shared/settings/app-wake";
import { navigate } from "../../../shared/urls/safe-url";
import { encodeText } from "../../../shared/values/text-encoding";
import { openContainerWindow } from "../attempt/host-apps";
import type { Environment } from "../environment";
import type { Library } from "../library";
import { shareCodeFor } from "../share-code/copied-popup";

/** After a tap that opened nothing: the fallback page, the download page or the store. */
export function rEvokeFailDefault({ events, env }: Library) {
  events.on("evokeFail", (context) => {
    if (shareCodeFor(context)) return;
    const { fallbackFailUrl, appDownLoadUrl } = context;
    const isVendaro = context.callTarget === "vendaro";

    if (isVendaro && env.isAndroid && env.isCoinvera && !env.isCoinveraMiniProgram) {
      const url = fallbackFailUrl || (appDownLoadUrl && marketplaceAndroidDownloadUrl);
      if (url) navigate(inPaymentApp(url));
      return;
    }
    const url = fallbackFailUrl || appDownLoadUrl || (isVendaro && storeUrl(env));
    if (!url) return;
    if (env.isTavrix) openContainerWindow(url);
    else navigate(url);
  });
}

const inPaymentApp = (url: string) =>
  `coinveras://platformapi/startapp?appId=${paymentWebContainerId}&url=${encodeText(url)}&startMultApp=YES`;

function storeUrl({ isIPhone, isIPad, isAndroid }: Environment) {
  if (isIPhone) return marketplaceIPhoneStoreUrl;
  if (isIPad) return marketplaceIPadStoreUrl;
  return isAndroid ? marketplaceAndroidDownloadUrl : undefined;
}
