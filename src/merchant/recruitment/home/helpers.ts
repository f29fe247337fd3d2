import { developerNetworks } from "../../../shared/settings/merchant";
import { isPreRelease, type Language, languageInQuery, openWindow, PAGES, pageUrl } from "../site";

type ImageNumber = 1 | 2 | 3;

const languageByPath: Record<string, Language | undefined> = { "/en": "en", "/cn": "zh", "/": "zh" };

export const getIsPre = () => isPreRelease(developerNetworks.home);

export const getLang = () => languageByPath[location.pathname] ?? languageInQuery();

/** The click handler of a knowledge image on desktop pages. */
export const picClick = (type: ImageNumber) => () => {
  console.log("type:", type);
  const page = { 1: PAGES.POLICY, 2: PAGES.CROSS, 3: PAGES.GROW }[type];
  openWindow(pageUrl(page, getLang(), getIsPre()));
};

/** On phones the images lead nowhere. */
export const picClickH5 = (type: ImageNumber) => () => console.log("type:", type);
