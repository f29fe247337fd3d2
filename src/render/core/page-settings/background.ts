// A page's background before and after its data has come. A shell in the app's offline package serves many pages,
// and carries tables of their backgrounds.
import type { PageInfo } from "../../../pagedata/api";
import type { Url } from "../../../shared/urls/url";
import { asString } from "../../../shared/values/objects";

interface PageLocation {
  pageUrl: string;
  pageUrlObj: Partial<Url>;
}

/** "<campaign>-<page>", or the page's id alone. */
const pageIdParts = ({ pageUrlObj }: PageLocation) => asString(pageUrlObj.params?.zvh_pid).split("-");

export function backgroundImage(page: PageLocation, pageInfo?: PageInfo) {
  if (!window.__isZcache) return window.__pageTheme?.backgroundImageUrl;
  if (pageInfo && window.__useH5AsyncRender) return pageInfo.theme?.backgroundImageUrl;
  const { backgroundImageMap, customBgImageMap } = window.__customConfig ?? {};
  const images = new Map(Object.entries({ ...backgroundImageMap, ...customBgImageMap }));
  const parts = pageIdParts(page);
  const { host, pathname } = page.pageUrlObj;
  return images.get(parts.length === 2 ? parts[1]! : "") || images.get(`${host}${pathname}`);
}

export function offlineBackgroundColor(page: PageLocation, pageInfo?: PageInfo) {
  if (pageInfo?.theme) return pageInfo.theme.backgroundColor;
  const { backgroundMap, customBgMap } = window.__customConfig ?? {};
  const parts = pageIdParts(page);
  const byId = new Map(Object.entries(backgroundMap ?? {})).get(parts[parts.length === 2 ? 1 : 0]!);
  const byUrl = Object.entries(customBgMap ?? {}).filter(([key]) => page.pageUrl.indexOf(key) > 0);
  return byId || byUrl.pop()?.[1];
}
