/*
 * Builds a desktop landing page whose two grids are filled in the browser. Each entry of the floor
 * list becomes a section with a heading, an empty grid element that carries its settings as JSON,
 * and a notice. The document puts the early paint first, then the hero, floors, footer and
 * monitor, and asks for the scripts last, so that the text doesn't wait for them.
 */
import { escapeHtml } from "../../build/escape.ts";
import type { PageShell } from "../../build/pages.ts";
import { earlyPaint } from "../../src/loader/shell.ts";
import type { GridConfig } from "../../src/mallnav/affiliate/items.ts";
import { landingPageMonitor } from "../../src/perfmon/shell.ts";
import { landingPagesHost } from "../../src/shared/settings/channel-modules.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { mallHomeHost } from "../../src/shared/settings/sites.ts";
import styles from "./shell.css?inline";

/**
 * An id serves twice, as the section's data-spm and as the grid element's id, so it must be unique
 * on the page. The config is escaped on its way into the markup, since the quotes of its JSON
 * would otherwise end the attribute.
 */
const floors: { id: string; title: string; config: GridConfig }[] = [
  { id: "picks", title: "今日精选", config: { floorId: "tou,20492,精选", num: 10 } },
  {
    id: "pantry",
    title: "厨房囤货",
    config: { floorId: "qie,123", num: "20", columns: "4", sellBgColor: ["#9a4508"] },
  },
];

// The notice stands in for a grid that is empty, or whose scripts never come.
const floor = ({ id, title, config }: (typeof floors)[number]) => `<section data-spm="${id}"><h2>${title}</h2>
<div id="${id}" class="grid" mx-view="pc-items" data-config="${escapeHtml(JSON.stringify(config))}"></div>
<p class="notice" role="alert">商品暂时没有加载出来，<a href="//${mallHomeHost}/">先去商城逛逛</a></p></section>`;

const scripts = ["rozadere", "gatx", "cell-pc-frame", "pc-items", "cell-runtime", "tallyx"];

export const page: PageShell = {
  title: "Dealora selection",
  about: "A landing page of cells: two grids of affiliate items with coupons.",
  host: landingPagesHost,
  path: "/dealora/selection",
  device: "desktop",
  // When the combined script fails to load, onerror replaces the body's whole class, so a class
  // that was added earlier is lost.
  html: (tools) =>
    tools.document({
      title: "Dealora 精选 - 领券更划算",
      viewport: "width=1230",
      meta: { "data-spm": "a2e1u" },
      styles,
      bodyAttributes: { "data-spm": "310024", "data-pid": "mm_1000_2000_3000" },
      body: `${earlyPaint}<header class="hero"><div><h1>Dealora 精选</h1><p>先领券，再下单 · 每天十点上新</p></div>
${["cherry", "crab", "honey"].map((name) => `<img src="//${imageHost}/goods/${name}.svg" alt="">`).join("")}</header>
<main mx-view="mv/frame">${floors.map(floor).join("")}</main>
<footer>价格与优惠以商品页面为准</footer>
${landingPageMonitor(tools, { bid: "dealora-selection" })}
<script src="${tools.scripts(...scripts)}" crossorigin onerror="document.body.className = 'start-failed'"></script>`,
    }),
};
