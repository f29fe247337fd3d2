import type { PageDocument } from "../../pagedata/api";
import type { AbilityContext } from "../engine/ability-context";
import { hasPresetManifest, isFromAggregation } from "../shared/tavrix";
import { messageOf } from "../shared/tube-error";
import { listenForAttach } from "./attach";
import { type AnimationOptions, createEntryAnimation, mayPlay } from "./entry-animation";
import { freezePage, reportReady } from "./get-ready";
import { raiseHeadBanner } from "./head-banner";
import { debug, isMocked, report, setStatus, switchTracking } from "./page-state";
import {
  rawPid,
  type SnapshotConfig,
  type SnapshotOptions,
  snapshotConfig,
  storePluginSettings,
} from "./snapshot-config";
import { getSnapshot } from "./snapshot-source";
import { saveSnapshot } from "./snapshot-store";

export interface PrerenderOptions extends SnapshotOptions {
  /** Pre-loaded pages expect to be opened in the aggregation container. */
  syjhcId?: unknown;
  ani?: AnimationOptions;
}

/** Decided once for the life of the page: its URL changes when it is opened. */
let isListed: boolean | undefined;
let isSaving = false;

/**
 * The app can load a page before the visitor opens it. Such a page renders a snapshot without tracking, and starts
 * over when it is opened. Every live visit in the app saves the next snapshot.
 */
export default async function prerender(this: AbilityContext, options: PrerenderOptions) {
  if (typeof window === "undefined") return;
  isListed ??= !!options.ids?.includes(rawPid());
  const isEligible = isListed && /OrvqApp\((VNDQ|KVZO)/i.test(navigator.userAgent);
  if (!isPreloaded(isEligible)) {
    if (hasPresetManifest() && isFromAggregation()) raiseHeadBanner();
    if (isEligible) saveFirstScreens(this, snapshotConfig(options));
  } else if (!window.__prerender) await preload(this, options);
}

function isPreloaded(isEligible: boolean) {
  if (isMocked()) {
    window._bzq_preload ??= true;
    return true;
  }
  const wasOpened = history.state?.prerender;
  if (!isEligible || wasOpened || !location.href.includes("_bzq_preload=true")) return false;
  // Only the Android app sets the flag itself.
  if (/iphone|ipad|ipod/i.test(navigator.userAgent)) window._bzq_preload = true;
  return window._bzq_preload === true;
}

async function preload(context: AbilityContext, options: PrerenderOptions) {
  if (options.syjhcId) raiseHeadBanner();
  const config = snapshotConfig(options);
  const animation = options.ani && mayPlay(options.ani) ? createEntryAnimation(options.ani) : undefined;
  // Also where there is no snapshot and live data serves: nobody sees the page yet.
  switchTracking(false);
  context.store.set("prender.isUnseen", true);
  window.__disableAutoPerf = true;

  let snapshot: PageDocument | undefined;
  try {
    snapshot = await getSnapshot(context, config);
  } catch (error) {
    context.suspend();
    console.error("[pr]snap-get-error, stop prender", error);
    return report("get-snap-err", "get-snap-error", [messageOf(error)]);
  }
  debug("snapshot", snapshot);
  if (snapshot) context.store.set("prender.data", snapshot);
  listenForAttach(context, animation);
  saveFirstScreens(context, config);

  async function getReady() {
    if (!(await freezePage(context))) return;
    reportReady(config.pid);
    animation?.load();
  }
  if (snapshot?.html) {
    report("render", "page is ssr");
    getReady();
  } else context.hook("afterModuleRender", getReady, { once: true });
}

function saveFirstScreens({ hook, store }: AbilityContext, config: SnapshotConfig) {
  if (isSaving) return;
  isSaving = true;
  hook("pageDataAfterFirstScreen", () => {
    const screen = store.get("pageData.resultValue");
    saveSnapshot(screen, config);
    setStatus({ snapSaved: true });
    if (screen) storePluginSettings(screen);
  });
}
