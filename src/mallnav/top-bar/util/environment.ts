import { pageFramework } from "../../../platform/tessel/page-framework";
import { marketplaceDomain, marketplaceTestDomain } from "../../../shared/settings/sites";
import { asRecord } from "../../../shared/values/objects";

/** The page is in the test environment. */
export const isDaily = () => location.hostname.includes(marketplaceTestDomain);

export const getHost = () => `.${isDaily() ? marketplaceTestDomain : marketplaceDomain}`;

export const isHttps = () => location.protocol === "https:";

export const isIE6 = () => /MSIE ?6\.0/.test(navigator.userAgent);

export const isMobile = () => /AppleWebKit.*Mobile/.test(navigator.userAgent) || "ontouchend" in document;

export const getCharset = () => (/utf-?8/i.test(document.characterSet) ? "utf8" : "gbk");

/** 1.2 for "1.20", 1.3 for "1.3.2". */
export const frameworkVersion = () => Number.parseFloat(pageFramework().version);

/** Only such a string may become a part of a script's URL. */
export const isVersion = (value: unknown): value is string =>
  typeof value === "string" && /^\d+\.\d+\.\d+$/.test(value);

/** The keys of `g_config` that the bar reads. */
export const pageConfig = (): { appId?: unknown; supportLink?: unknown } => asRecord(window.g_config);
