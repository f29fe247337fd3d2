/*
 * Makes the shells of the channel's three pages: home, categories and discover. channelShell joins
 * what channel.ts knows of a page with the modules and body class given here, and returns a
 * PageShell whose html function writes the document. The body holds the empty root, the bottom
 * bar, the settings with the snapshot, then the pipeline, the monitor and the tab bar's script.
 * The first screen's styles and the pipeline's modules both come from the same list of names.
 */
import type { PageShell } from "../../build/pages.ts";
import { mallSolution } from "../../src/loader/api.ts";
import { startMallSolution } from "../../src/loader/shell.ts";
import { channelPageMonitor, startMonitor } from "../../src/perfmon/shell.ts";
import { showSnapshot, snapshotStyles } from "../../src/pipeline/shell.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import deviceScript from "../channel-marketplace/inline/detect-device.ts?inline";
import { firstScreenStyles } from "../channel-marketplace/shell/first-screen-styles.ts";
import { pipelineScripts } from "../channel-marketplace/shell/pipeline-scripts.ts";
import { ability, floorTitle } from "./ability.ts";
import { type ChannelPage, channelPages, heroImageUrl } from "./channel.ts";
import { bottomBar } from "./shell/bottom-bar.ts";
import styles from "./shell.css?inline";

const libraries = [
  "faultline2",
  "breezel",
  "rozadere",
  "page-seed",
  "orvq",
  "affiliate-parameters",
  "tallyx",
];

interface Shell extends Pick<PageShell, "title" | "about"> {
  /** Those of the first screen. */
  modules: string[];
  /**
   * Several classes go into one string, separated by spaces, as it becomes the class attribute as
   * a whole.
   */
  bodyClass?: string;
}

function channelShell(page: ChannelPage, { modules, bodyClass, ...description }: Shell): PageShell {
  // The css goes into the document's styles and the ids go to the pipeline as loadedCss. Both come
  // from this one call, so that the ids stay in step with the styles that are inlined.
  const moduleStyles = firstScreenStyles(modules);
  return {
    ...description,
    host: page.host,
    path: page.path,
    device: "phone",
    isTemplate: true,
    samples: {
      "Rendered into the document": "",
      "Rendered in the browser": "?zvh_ssr=off",
      "Rendered into the data": "?zvh_ssr=data",
    },
    // The settings are assigned ahead of the pipeline's scripts, which stand further down. The
    // snapshot is skipped when __INIT_DATA is already set; that condition has no braces, so it
    // covers just the first statement that showSnapshot gives. The hero image is passed on where
    // hero-picture is listed, which is home and discover; for categories it is undefined.
    html: (tools) =>
      tools.document({
        title: `环球食集 - ${page.title}`,
        meta: { "statora-exparams": "category=&userid=&statora", "statora-waiting": "MAN" },
        preconnect: [imageHost],
        styles: styles + moduleStyles.css + snapshotStyles,
        head: `<script>docStartTime = Date.now(); ${deviceScript()}</script>`,
        bodyAttributes: bodyClass ? { class: bodyClass } : {},
        // The snapshot stands before the files, so that none of them can hold it up.
        body: `<main id="root"></main>
${bottomBar(page)}
<script>
__pageSettings = ${tools.inline(page.settings ?? {})};
if (!window.__INIT_DATA) ${showSnapshot(page.id)}
</script>
${pipelineScripts(tools, {
  kind: "cross-border",
  ability,
  solution: mallSolution,
  startSolution: startMallSolution(),
  libraries,
  firstScreenModules: [`${floorTitle}/index`, ...modules.map((name) => `@orvq/pmod-${name}/index`)],
  heroImageUrl: modules.includes("hero-picture") ? heroImageUrl : undefined,
  loadedCss: moduleStyles.ids,
})}
<script>
${startMonitor(tools, channelPageMonitor)}
</script>
<script src="${tools.scripts("lmg-website-tabbar")}" crossorigin></script>`,
      }),
  };
}

/**
 * The hero is named in two places that belong together: home and discover list hero-picture and
 * have the class with-hero, categories has neither.
 */
export const pages: Record<string, PageShell> = {
  "channel-cross-border": channelShell(channelPages.home, {
    title: "Cross-border channel: home",
    about: "A head block, tabs and a flow of cards. A second visit starts from a snapshot.",
    modules: ["hero-picture", "category-links", "coupon-strip", "goods-pairs", "channel-tabs", "goods-card"],
    bodyClass: "with-hero",
  }),
  "channel-cross-border-plain": channelShell(channelPages.categories, {
    title: "Cross-border channel: categories",
    about: "The plain layout: one floor below the other.",
    modules: ["channel-header", "category-links", "brand-wall", "goods-list"],
  }),
  "channel-cross-border-drawer": channelShell(channelPages.discover, {
    title: "Cross-border channel: discover",
    about: "The floors lie in a drawer over the head. Swipe it up, or tap its bar.",
    modules: ["channel-header", "hero-picture", "notice", "coupon-strip", "goods-list"],
    bodyClass: "with-hero with-drawer",
  }),
};
