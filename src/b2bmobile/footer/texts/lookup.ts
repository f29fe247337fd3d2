/*
 * Finds the footer's wording in three tables of texts, with keys checked against the table at
 * compile time. The invitation to install is chosen by the page's key; pages other than the detail
 * page and the inbox get the home page's text.
 */
import { localized } from "../../common/localized";
import { type Page, spmKeys } from "../../common/page";
import { bannerTexts } from "./banner-texts";
import { installTexts } from "./install-texts";
import { pwaTexts } from "./pwa-texts";

export const siteText = (key: keyof typeof bannerTexts, fallback?: string) =>
  localized(bannerTexts, key, fallback);

export const pwaText = (key: keyof typeof pwaTexts, fallback?: string) => localized(pwaTexts, key, fallback);

/** Why the app is worth having, for a visitor of this page. */
export function installText({ pageSpmKey }: Page) {
  const keys: Record<string, keyof typeof installTexts> = {
    [spmKeys.detail]: "install_detail_content",
    [spmKeys.inbox]: "install_messenger_content",
  };
  return localized(installTexts, keys[pageSpmKey] ?? "install_homepage_content");
}
