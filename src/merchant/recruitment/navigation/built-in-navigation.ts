/*
 * Builds the navigation's entries, hotline and theme from the texts of the current locale. An
 * entry has either a URL of its own or children that carry the URLs. One helper makes them all, so
 * they agree on the host.
 */
import { developerNetworks } from "../../../shared/settings/merchant";
import { isPreRelease, type Language, PAGES, type PageName, pageUrl } from "../site";
import { getLang, getLocale } from "./locale";

export interface NavigationEntry {
  title: string;
  url?: string;
  /**
   * Set for the language choices only; the drop-down panel opens children that have it in the same
   * window, others in a new one.
   */
  children?: { title: string; url: string; lang?: Language }[];
  isActive?: boolean;
}

export interface HotlineArea {
  hotLineText: string;
  hotLine: string;
}

export function builtInNavigation() {
  const locale = getLocale();
  const isPre = isPreRelease(developerNetworks.navigation);
  // The language choices pass their own language, so "English" leads to the English index whatever
  // language is shown now.
  const urlOf = (page: PageName, language = getLang()) => pageUrl(page, language, isPre);
  const navs: NavigationEntry[] = [
    { title: locale.index, url: urlOf(PAGES.INDEX), isActive: true },
    {
      title: locale.biz,
      children: [
        { title: locale.platform, url: urlOf(PAGES.BIZ.PLATFORM) },
        { title: locale.straight, url: urlOf(PAGES.BIZ.STRAIGHT) },
        { title: locale.brand, url: urlOf(PAGES.BIZ.BRAND) },
        { title: locale.abroad, url: urlOf(PAGES.BIZ.ABROAD) },
      ],
    },
    {
      title: locale.lang,
      isActive: true,
      children: [
        { title: "中文", url: urlOf(PAGES.INDEX, "zh"), lang: "zh" },
        { title: "English", url: urlOf(PAGES.INDEX, "en"), lang: "en" },
      ],
    },
  ];
  const area0: HotlineArea = { hotLineText: locale.attractInvestment, hotLine: locale.hotLine };
  return { navs, area0, $attr: { hidden: false }, $theme: { themeColor: "#eee" } };
}
