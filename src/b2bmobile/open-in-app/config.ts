/*
 * Supplies the settings that `$gourd` starts with, before the strategy's are laid over them, and
 * reads the visitor's bucket from the strategy's answer.
 */
import { asString } from "../../shared/values/objects";
import { appStoreUrl, playStoreUrl } from "../app-links/stores";
import { pageIdOr } from "../common/page";
import type { EvokeConfig } from "./types";

/**
 * Keep `playStoreUrl` in all three places: the install steps compare with it to see whether a link
 * was configured.
 */
export const defaultConfig = (uuid: string): EvokeConfig => ({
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
  uuid,
  pageId: pageIdOr(uuid),
  list_awaken: { enabled: true, hasInstall: false },
  wap_auto_evoke: { enabled: true, hasInstall: false },
});

/** The visitor's A/B bucket; empty until the strategy has come. */
export const strategyBucket = () => asString(window.evokeAppSyncData?.bucketName);
