import { developerNetworks } from "../../../shared/settings/merchant";
import { isPreRelease, type Language, languageInQuery, openWindow, PAGES, pageUrl } from "../site";

type PictureNumber = 1 | 2 | 3;

const languageByPath: Record<string, Language | undefined> = { "/en": "en", "/cn": "zh", "/": "zh" };

export const getIsPre = () => isPreRelease(developerNetworks.home);

export const getLang = () => languageByPath[location.pathname] ?? languageInQuery();

/** The click handler of a knowledge picture on desktop pages. */
export const picClick = (type: PictureNumber) => () => {
  console.log("type:", type);
  const page = { 1: PAGES.POLICY, 2: PAGES.CROSS, 3: PAGES.GROW }[type];
  openWindow(pageUrl(page, getLang(), getIsPre()));
};

/** On phones the pictures lead nowhere. */
export const picClickH5 = (type: PictureNumber) => () => console.log("type:", type);
