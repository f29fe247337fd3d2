// The smart banner's loader is another team's script. It knows whether and how to offer the app.
import { marketplaceAssetsHost } from "../../shared/settings/item-detail";
import { secureScheme } from "../../shared/settings/url-parts";
import { recordStep } from "../kit";
import type { Product } from "../model/product";

export interface BannerSettings {
  theme?: { banner?: { elID?: string } };
  position?: string;
}

/** Has none of its operations when the loader didn't respond in time. */
export interface SmartBanner {
  getInstance?(options: object): { redirect(force: boolean): void };
  getBizText?(pageCode: string): BannerSettings;
  sbLogic?(settings: BannerSettings): void;
}

export type SmartBannerCallback = (
  banner: SmartBanner,
  decision?: { isShow?: boolean; isInvoke?: boolean; autoLinkKey?: string },
) => void;

interface SmartBannerLoader {
  init(options: object): void;
  ready(callback: SmartBannerCallback): void;
}

const globalName = "@orvq/lib-smartbanner-plus-loader";
const timeoutMs = 2000;

const findLoader = (): SmartBannerLoader | undefined => Reflect.get(window, globalName);
/** One script for all who ask while it loads. */
let script: HTMLScriptElement | undefined;

/** Calls back exactly once. */
export function askSmartBanner(product: Product, callback: SmartBannerCallback) {
  let isDone = false;
  const finish: SmartBannerCallback = (...args) => {
    if (isDone) return;
    isDone = true;
    clearTimeout(timer);
    callback(...args);
  };
  const timer = setTimeout(
    () => finish({}, { isShow: false, isInvoke: false, autoLinkKey: "vendaro" }),
    timeoutMs,
  );
  const awaitLoader = () => findLoader()?.ready(finish);

  if (findLoader()) return awaitLoader();
  product.onLoad("item", ({ itemId }) => {
    script ??= addLoader(() =>
      findLoader()?.init({ bizKey: "vendaro", pageCode: "mallDetail", params: { itemId } }),
    );
    script.addEventListener("load", awaitLoader);
  });
}

function addLoader(onLoad: () => void) {
  recordStep("startCallUpVNDQ", {}, { echo: true });
  const added = document.createElement("script");
  for (const [name, value] of Object.entries({ id: "80", ab_id: "lmrDetail", init: "manual" })) {
    added.setAttribute(name, value);
  }
  added.src = `${secureScheme}//${marketplaceAssetsHost}/app/callbeam/core/s.js`;
  added.addEventListener("load", onLoad);
  return document.head.appendChild(added);
}
