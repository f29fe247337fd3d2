import type { NamedPage } from "../../../build/pages.ts";
import { appendQuery } from "../../../src/shared/query.ts";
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
  const products = pages.filter(({ isExample }) => !isExample);
  const list = (members: NamedPage[]) => members.map((page) => listItem(page, marketplace)).join("");
  const sites = [...new Set(products.map(({ host }) => siteOf(host)))].sort().reverse();
  const lists: Record<string, string> = {
    pages: sites
      .map(
        (site) =>
          `<li class="site">${site}</li>${list(products.filter(({ host }) => siteOf(host) === site))}`,
      )
      .join(""),
    examples: list(pages.filter(({ isExample }) => isExample)),
  };
  const { body } = await file("./front-page.html", import.meta.url);
  const document = String(body).replace(/<!-- (pages|examples) -->/g, (_, name: string) => lists[name] ?? "");
  return html(document, { verbatim: true });
}

function listItem({ title, about, host, path, device, samples = {} }: NamedPage, marketplace: Marketplace) {
  const url = marketplace.urlOf(host, path);
  const [firstQuery = ""] = Object.values(samples);
  const link = (label: string, href: string, onPhone: boolean) =>
    `<a href="${escapeHtml(href)}" ${onPhone ? "data-phone" : 'target="_blank"'}>${escapeHtml(label)}</a>`;
  const sampleLinks = Object.entries(samples).map(([label, query]) =>
    link(label, url + query, device !== "desktop"),
  );
  const links = [
    device !== "desktop" && link("phone", url + firstQuery, true),
    device !== "desktop" && link("in the app", appendQuery(url + firstQuery, "as=app"), true),
    device !== "phone" && link("desktop", url + firstQuery, false),
  ];
  return `
  <li class="page">
    <div><b>${escapeHtml(title)}</b><small>${escapeHtml(about)}</small><small>${sampleLinks.join(" · ")}</small></div>
    ${links.filter(Boolean).join(" ")}
  </li>`;
}
