import { asString } from "../../shared/values/objects";
import { appStoreUrl, playStoreUrl } from "../app-links/stores";
import { page, pageIdOr } from "../common/page";
import type { CallOptions, CallView, EvokeConfig } from "./types";

/** The page's one configuration. Overlays are shallow: a widget's record replaces the one before it whole. */
export let config: EvokeConfig;

export function resetConfig() {
  config = {
    method: "locationHref",
    timeout: 1000,
    appStoreUrl,
    androidDownloadInfo: {
      googleSchema: playStoreUrl,
      androidPlaySchema: playStoreUrl,
      appLink: playStoreUrl,
    },
    evokeByLinks: false,
    showDialog: false,
    showButton: false,
    uuid: page.loadId,
    pageId: pageIdOr(page.loadId),
    list_awaken: { enabled: true, hasInstall: false },
    wap_auto_evoke: { enabled: true, hasInstall: false },
  };
}

export const getMergeConfig = (options?: CallOptions): CallView => ({ ...config, ...options });

export function setConfig(options?: Partial<EvokeConfig>) {
  config = getMergeConfig(options);
}

/** The visitor's A/B bucket; empty until the strategy has come. */
export const strategyBucket = () => asString(window.evokeAppSyncData?.bucketName);
