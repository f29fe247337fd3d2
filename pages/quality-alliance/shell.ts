/*
 * Describes the quality alliance's page on the service market's host. One module supplies the
 * content, and the document comes from olderPageDocument, to which html() passes the market's own
 * header and footer as strings to go around it.
 */
import type { PageShell } from "../../build/pages.ts";
import { allianceModule } from "../../src/merchant/api.ts";
import { olderPageDocument } from "../../src/render/shell/older-page.ts";
import { systemFontStack } from "../../src/shared/settings/fonts.ts";
import { alliancePagePath, serviceMarketHost } from "../../src/shared/settings/merchant.ts";
import styles from "./shell.css?inline";

const serviceMarketHeader = `<header class="market-bar"><p>
<a href="/ser/list.htm">Vendaro 服务市场</a><a href="/wow/service-market/act/isv">服务商入驻</a>
</p></header>`;

const serviceMarketFooter = `<footer class="market-bar"><p>
<span>© Vendaro 服务市场</span><a href="/ser/list.htm">全部服务</a>
</p></footer>`;

export const page: PageShell = {
  title: "Quality alliance",
  about: "Seven screens in one module: banner, videos, partners and services, and who the alliance is.",
  host: serviceMarketHost,
  path: alliancePagePath,
  device: "desktop",
  // The header opens the content element and the footer closes it, so neither can be changed or
  // dropped alone. The base element makes links open in a new tab unless they name a target
  // themselves, those of the market's bars included.
  html: (tools) =>
    olderPageDocument(tools, {
      kind: "component",
      device: "pc",
      title: "Lumeria Global 品质联盟",
      pageId: "quality-alliance",
      viewport: "width=1200",
      flags: { __vyxa_adapter: { type: "px", ratio: 990 } },
      firstScreenModules: [`${allianceModule}/index-pc`],
      head: '<base target="_blank">',
      styles: `${styles}body{font-family:${systemFontStack}}`,
      header: `${serviceMarketHeader}<div id="content">`,
      footer: `</div>${serviceMarketFooter}`,
    }),
};
