// For shells and servers: the bar as it stands in the page, before its script.
import { escapeHtml } from "../../../build/escape.ts";
import { safeUrl } from "../../shared/urls/safe-url.ts";
import type { TabBarId } from "./variant.ts";

interface Tab {
  title: string;
  href: string;
  /** The id of the page that it leads to. */
  pageId: string;
  icon: string;
  /** The tab of this page. */
  isActive?: boolean;
  /** The centre tab of a campaign. */
  isCenter?: boolean;
  /** It leads out of the channel. */
  opensWindow?: boolean;
}

/**
 * The first tab is the home page's. A spacer before the bar keeps the page's end clear of it. The columns stand from the
 * start, or tabs would move while the rest of the bar arrives.
 */
export const tabBarMarkup = (id: TabBarId, tabs: Tab[]) => `<div class="tabbar-spacer"></div>
<nav id="${id}" class="${id}" style="grid-template-columns: repeat(${tabs.length}, minmax(0, 160px))" data-spm="tabbar" aria-label="底部导航">${tabs.map(tabMarkup).join("")}</nav>`;

function tabMarkup({ title, href, pageId, icon, isActive, isCenter, opensWindow }: Tab, index: number) {
  const attributes = [
    `class="tabbar-item ${isCenter ? "center-act" : "normal-item"} tab-${index}${isActive ? " active" : ""}"`,
    `data-spm="d${index}" data-pageid="${escapeHtml(pageId)}" href="${escapeHtml(safeUrl(href) ?? "")}"`,
    isActive && 'aria-current="page"',
    isCenter && 'data-center-act="true"',
    opensWindow && 'disabled="disabled" target="_blank"',
  ];
  const image = `<img class="tabbar-item-img${isCenter ? " center-act" : ""}" src="${escapeHtml(icon)}" alt="">`;
  return `<a ${attributes.filter(Boolean).join(" ")}><span class="tabbar-item-img-wrapper">${image}</span><span class="tabbar-text">${escapeHtml(title)}</span></a>`;
}
