/*
 * Builds the start page on each request from the pages that the marketplace knows at that moment.
 * Pages are split into examples and the rest, the rest are grouped by site, and the resulting
 * pieces of HTML fill named gaps in a template file. Nothing is kept between requests, so a new
 * page shows up on reload.
 */
import type { NamedPage } from "../../../build/pages.ts";
import { pageLocation as campaign } from "../../../pages/channel-marketplace/location.ts";
import { appendQuery } from "../../../src/shared/urls/query.ts";
import {
  escapeHtml,
  file,
  html,
  type Marketplace,
  type Service,
  type ServiceRequest,
} from "../../server/api.ts";
import { siteOf } from "../../server/request.ts";

/** http://localhost:<port>/ lists the pages, sets faults and shows what the collectors receive. */
export const service: Service = {
  routes: [
    { host: ["localhost", "127.0.0.1", "[::1]"], path: "/", handle: frontPage },
    { host: "*", path: "/favicon.ico", handle: () => file("./icon.svg", import.meta.url, { cache: true }) },
  ],
};

async function frontPage(_: ServiceRequest, marketplace: Marketplace) {
  const pages = await marketplace.content.pages();
  const list = (members: NamedPage[]) =>
    `<ul>${members.map((page) => listItem(page, marketplace)).join("")}</ul>`;
  // Examples are taken out before the grouping, so a site that has nothing else gets no heading.
  const sites = groupBySite(pages.filter(({ isExample }) => !isExample));
  const parts: Record<string, string> = {
    campaign: marketplace.urlOf(campaign.host, campaign.path),
    sites: sites.map(({ site }) => `<a href="#${site}">${site}</a>`).join(" "),
    pages: sites.map(({ site, members }) => `<h3 id="${site}">${site}</h3>${list(members)}`).join(""),
    examples: list(pages.filter(({ isExample }) => isExample)),
  };
  const { body } = await file("./front-page.html", import.meta.url);
  // A gap is an HTML comment of one word, such as `<!-- sites -->`, and the word is a key of
  // `parts`. An unknown word is replaced by nothing, while a comment of several words stays. The
  // replacement is a function because a plain string would have its `$` sequences interpreted.
  const document = String(body).replace(/<!-- (\w+) -->/g, (_, name: string) => parts[name] ?? "");
  return html(document, { verbatim: true });
}

/** The site with the most pages comes first. */
function groupBySite(pages: NamedPage[]) {
  // The set keeps the order of first appearance and the sort is stable, so sites with equally many
  // pages stay in that order.
  return [...new Set(pages.map(({ host }) => siteOf(host)))]
    .map((site) => ({ site, members: pages.filter(({ host }) => siteOf(host) === site) }))
    .sort((a, b) => b.members.length - a.members.length);
}

function listItem(page: NamedPage, marketplace: Marketplace) {
  const { title, about, host, path, device, samples = {}, desktopSamples = {} } = page;
  const url = marketplace.urlOf(host, path);
  // The first sample also serves the general links below. Sample values are joined to the URL as
  // they are, so each must bring its own "?".
  const [firstQuery = ""] = Object.values(samples);
  const link = (label: string, href: string, onPhone: boolean) =>
    `<a href="${escapeHtml(href)}" ${onPhone ? "data-phone" : 'target="_blank"'}>${escapeHtml(label)}</a>`;
  const sampleLinks = [
    ...Object.entries(samples).map(([label, query]) => link(label, url + query, device !== "desktop")),
    ...Object.entries(desktopSamples).map(([label, query]) => link(label, url + query, false)),
  ];
  // A "phone" page gets the first two links, a "desktop" page only the last, and a page without a
  // device all three. The false entries are filtered out when the list is joined.
  const links = [
    device !== "desktop" && link("phone", url + firstQuery, true),
    device !== "desktop" && link("in the app", appendQuery(url + firstQuery, "as=app"), true),
    device !== "phone" && link("desktop", url + firstQuery, false),
  ];
  return `
  <li class="page">
    <div>
      <b>${escapeHtml(title)}</b>
      <p>${escapeHtml(about)}</p>
      <div class="samples">${sampleLinks.join(" ")}</div>
    </div>
    <div class="open">${links.filter(Boolean).join(" ")}</div>
  </li>`;
}
