import { inlineJson } from "../build/escape.ts";
import type { PageDocument } from "../src/pagedata/api.ts";
import type recordEarly from "./inline/early-records.ts";
import recordsScript from "./inline/early-records.ts?inline";
import type guardScreen from "./inline/guard-screen.ts";
import guardScript from "./inline/guard-screen.ts?inline";
import type startAfterPaint from "./inline/start-after-paint.ts";
import startScript from "./inline/start-after-paint.ts?inline";
import { pageView } from "./page-view.ts";
import type { RenderedPage } from "./pages.ts";

/** The empty element that takes the markup, and what is put into it. */
const places = {
  pipeline: {
    empty: '<main id="root"></main>',
    filled: (markup: string) => `<main id="root">${markup}</main>`,
  },
  component: {
    empty: '<div class="mui-mosaiko-page"></div></main>',
    filled: (markup: string) =>
      `<div class="mui-mosaiko-page"><div class="client-ssr-page">${markup}</div></div></main>`,
  },
};

const laterType = "text/later";

/** Keeps the scripts of some markup from running by themselves. */
const postponeScripts = (markup: string) =>
  markup.replace(/<script( src="[^"]*")?/g, (_, source = "") => `<script type="${laterType}"${source}`);

interface FirstScreen {
  markup: string;
  screen: PageDocument;
  device: string;
}

/** Puts a first screen into a page's document, with its data and what the page does about it. */
export function fillDocument(
  document: string,
  { kind }: RenderedPage,
  { markup, screen, device }: FirstScreen,
  url: string,
) {
  const { empty, filled } = places[kind === "component" ? "component" : "pipeline"];
  if (!document.includes(empty)) throw new Error(`The document has no ${empty}.`);
  const [before = "", rest = ""] = document.split(empty);
  const [behind = "", end = ""] = rest.split("</body>");
  return `${before}${filled(markup)}
<script>${guardScript<typeof guardScreen>(device)}
if (window.__ssrType === "docSsr") ${recordsScript<typeof recordEarly>(pageView(url, screen))}</script>${postponeScripts(behind)}<script>if (window.__ssrType === "docSsr") {
beforeInitData = Date.now();
__INIT_DATA = ${inlineJson(screen)};
}
${startScript<typeof startAfterPaint>(laterType)}</script>
</body>${end}`;
}
