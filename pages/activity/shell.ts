/*
 * Describes the activity page to the build: where it lies, and a function that makes its document
 * from the tools it is handed.
 */
import type { PageShell } from "../../build/pages.ts";
import { olderPageDocument } from "../../src/render/shell/older-page.ts";
import { heroImageUrl, pageId, pageLocation } from "./location.ts";
import styles from "./shell.css?inline";

export const page: PageShell = {
  title: "Activity page",
  about: "A phone page of markup modules: a swiper, floors with titles, lazy images and tracked links.",
  ...pageLocation,
  device: "phone",
  // The first-screen names match keys of the table in published.ts, as both build the id by the
  // same pattern. "act-rules" is published there too, but isn't asked for with the first screen.
  html: (tools) =>
    olderPageDocument(tools, {
      kind: "markup",
      device: "phone",
      title: "产地直送周",
      pageId,
      flags: { __useFsDataCache: true },
      heroImageUrl,
      firstScreenModules: ["act-slider", "mosaiko-rightnav", "act-goods"].map(
        (name) => `@orvq/pmod-${name}/index`,
      ),
      styles,
      header:
        '<header class="page-header"><h1 class="mui-header-title">产地直送周</h1><p>从田间到餐桌，只隔一夜</p></header>',
    }),
};
