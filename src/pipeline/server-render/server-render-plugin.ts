import type { PageDocument } from "../../pagedata/api";
import type { Foreign } from "../../shared/foreign";
import { attempt } from "../../shared/guarded";
import { globalScope, onServer } from "../../shared/runtime";
import { isPlainObject } from "../../shared/values/objects";
import type { AbilityContext, ClassMap } from "../engine/ability-context";
import { pushTubeError } from "../shared/tube-error";

declare global {
  interface Window {
    /** The server renderer's synchronous module loader. */
    nativeRequire?(id: string): Foreign;
    /** In pixels. */
    __ssr_content_height?: number;
  }
}

/** Time for markup that has just been put in to be laid out. */
const layoutDelayMs = 200;
const minScreenHeightPx = 568;
/** A first screen should lie between these many screens. */
const screensOfContent = { min: 0.6, max: 2 };

/**
 * A page's first screen can come rendered in two ways: in the document, with its data in `__INIT_DATA`, or in
 * the `html` of its data. On the server the plugin hands data and module classes to the steps.
 */
export default function connectServerRender(this: AbilityContext) {
  if (onServer) return feedSteps(this);
  // Too late to say anything true of the server's markup.
  if (this.isLate) return;
  const { __ssrType, __INIT_DATA } = window;
  if (__ssrType === "docSsr" || __INIT_DATA) {
    suspendIfAsked(this);
    this.store.set("ssr.isDocSsr", true);
    if (isPlainObject(__INIT_DATA)) this.store.set("ssr.data", __INIT_DATA);
    checkHeight(this, 0);
  } else this.hook("pageDataAfGetFirstScreenDataBfStore", ({ params }) => showMarkup(this, params));
  this.hook("pageDataAfterFirstScreen", () => tagSpm(this));
}

function feedSteps({ store, startOptions }: AbilityContext) {
  const screen = startOptions?.ssr?.data;
  if (!screen) return;
  const classes: ClassMap = Object.create(null);
  for (const { fullName } of screen.modules ?? []) {
    const exports = attempt(() => globalScope.nativeRequire?.(`${fullName}/index-es6`));
    if (exports) classes[fullName] = exports.default ?? exports;
  }
  store.set("ssr.data", screen);
  store.set("ssr.module", classes);
}

function showMarkup(context: AbilityContext, screen: PageDocument) {
  const root = document.getElementById("root");
  if (screen.html && root) {
    root.innerHTML = screen.html;
    suspendIfAsked(context);
    context.hook("afterSsrRender");
    checkHeight(context, layoutDelayMs);
  } else if (screen.failApp?.includes("ssr")) {
    context.hook("afterModuleRender", () => report("fail", "data-ssr"), { once: true });
  }
  context.store.set("ssr.isDataSsr", "html" in screen);
}

/** Lets a developer look at the server's markup. */
function suspendIfAsked({ tube }: AbilityContext) {
  if (location.search.includes("__hydrate__=false")) tube.suspend();
}

function checkHeight({ hook }: AbilityContext, delayMs: number) {
  setTimeout(() => {
    window.__ssr_content_height = document.getElementById("recyclerview")?.clientHeight;
    hook("afterModuleRender", reportHeight, { once: true });
  }, delayMs);
}

function reportHeight() {
  const heightPx = window.__ssr_content_height;
  if (heightPx === undefined || screen.height < minScreenHeightPx) return;
  const screens = heightPx / screen.height;
  if (screens >= screensOfContent.max) report("height", "long", [screens.toFixed(1)]);
  else if (screens <= screensOfContent.min) report("height", "short", [screens.toFixed(1)]);
}

function report(what: "height" | "fail", message: string, data?: string[]) {
  pushTubeError({ code: `tubes_ssr-ability_${what}`, message, ...(data && { data }) });
}

/** The page view says, behind the page id, whether the server's markup was used. */
function tagSpm({ store }: AbilityContext) {
  const { pageInfo, resultValue } = store.get("pageData") ?? {};
  if (!pageInfo?.spma || !pageInfo.spmb) return;
  const tag = (isUsed: unknown) => (isUsed ? "ssry" : "ssrn");
  let [b, pageId = ""] = String(pageInfo.spmb).split("/");
  if (pageInfo.docSsrSwitch === "on") pageId += tag(store.get("ssr.isDocSsr"));
  if (resultValue?.ssrHitBucket) pageId += `${tag(resultValue.html)}${resultValue.ssrHitBucket}b`;
  pageInfo.spmb = pageId ? `${b}/${pageId}` : b;
  store.set("pageData.pageInfo", pageInfo);
}
