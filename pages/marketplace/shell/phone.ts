/*
 * Builds the marketplace's front page for phones from the shared parts, plus a toolbar that is
 * rendered in the browser. The same module list feeds the seed in the head and the require call at
 * the end of the body, so the two can't drift apart.
 */
import type { PageShell } from "../../../build/pages.ts";
import { phoneHosts } from "../../../src/shared/settings/top-bar.ts";
import styles from "../styles/phone.css?inline";
import { aisles, asyncScript, goodsFloor, hero, searchForm } from "./parts.ts";

const modules = ["@orvq/vyxa-components/index", "@orvq/pcom-vndq-toolbar/index"];

/**
 * The callback's parameters follow the order of the modules. Without the guard, a loader that
 * failed to come would make this call throw.
 */
const mountToolbar = `if (window.rozadere) require(${JSON.stringify(modules)}, function (components, toolbar) {
  components.render(components.h(toolbar.default, { curTab: 0 }), document.getElementById("toolbar"));
});`;

export const phonePage: PageShell = {
  title: "Marketplace front page for phones",
  about: "The bottom toolbar: home, cart, account. A screen down, its home button leads back to the top.",
  host: phoneHosts.main,
  path: "/",
  device: "phone",
  // The loader's script is neither async nor deferred, so it has run, or failed, before the inline
  // script that mounts into the empty toolbar element.
  html: (tools) =>
    tools.document({
      title: "Vendaro",
      meta: { "data-spm": "a215s" },
      bodyAttributes: { "data-spm": "7406091" },
      styles,
      head: `<script>g_config = ${tools.inline({ seed: tools.seed(modules) })};</script>`,
      body: `<header class="masthead"><h1 class="logo">Vendaro</h1>${searchForm}</header>
<main>${hero}${aisles}
${goodsFloor}</main>
<div id="toolbar"></div>
${asyncScript(tools, "vendaro-goods", "tallyx")}
<script src="${tools.scripts("rozadere", "page-seed")}"></script>
<script>${mountToolbar}</script>`,
    }),
};
