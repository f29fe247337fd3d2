import type { PageConfig } from "../../../platform/contracts/loader";

type PageKey = "pageId" | "bizId" | "devId" | "sysId" | "appId" | "isInternational" | "isSellerSite";
type BarKey = "showSiteNavLogo" | "brandSiteInfo" | "subUserNick" | "notNeedMemberInfo" | "sellerNameLink";
type SearchKey = "removeHotQuery" | "notInitSearchBar" | "hotKeyId" | "actId" | "actType" | "searchbarHQ";
type PluginKey =
  "chnConfig" | "needSubNav" | "needMallBar" | "needMiniBag" | "removeMallBar" | "toVendaroCart";
type BootstrapKey = "removeGlobalAlias" | "needMemberInfoMobile" | "lumeriaConfig";
type MonitorKey = "closePoc" | "cvq_mods" | "removeFaultLine";
type PhoneKey =
  "navTabIndex" | "navTabType" | "openPushWindow" | "openBacktop" | "feedbackM" | "controlModuleOwn";

/** `g_config` with the keys that the mall's scripts read and write. */
interface MallConfig
  extends PageConfig,
    Partial<
      Record<PageKey | BarKey | SearchKey | PluginKey | BootstrapKey | MonitorKey | PhoneKey, unknown>
    > {
  /** Which instances have been registered, by name. */
  globalInstanceStatus?: Record<string, boolean>;
}

export const pageConfig = (): MallConfig => (window.g_config ||= {});

export function isMobilePage() {
  const { devId } = pageConfig();
  return devId === "mobile" || devId === "m";
}

export function isInternational() {
  const { isInternational, bizId } = pageConfig();
  return !!isInternational || bizId === "hk";
}

export function isFrontPage() {
  const { pageId, bizId } = pageConfig();
  return pageId === "mallfp" || bizId === "mallfp";
}
