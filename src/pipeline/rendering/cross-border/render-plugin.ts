/*
 * Hooks handlers to pageDataAfterFirstScreen that turn the store's page information into window
 * globals, logger settings and a changed SPM code. The settings are parsed before either SPM
 * replacement, because both replacements take their input from them. `pageRenderSettings` later
 * reads the two globals, window.__pageThemeConfig and window.__pageSettings.
 */
import type { PageInfo } from "../../../pagedata/api";
import { callLogger } from "../../../platform/logger";
import { attempt } from "../../../shared/guarded";
import { isTrue } from "../../../shared/values/flags";
import { asRecord, asString, valueAt } from "../../../shared/values/objects";
import type { AbilityFunction, Store } from "../../engine/ability-context";
import { applyTheme } from "../page-theme";
import { settingsPlugin, themePlugin } from "./page-plugins";

export interface Spm {
  spma?: string;
  spmb?: string;
}

const onError = (error: unknown) => console.error("merge plugin setting error", error);

/**
 * Once the first screen is stored, the plugin publishes the page's theme and settings. The newer build has
 * `mapSpm`, which chooses the page's SPM code by its URL.
 */
export function createRenderPlugin(mapSpm?: (mapper: unknown) => Spm | undefined): AbilityFunction {
  return function prepareRendering() {
    if (typeof document === "undefined") return;
    const { store } = this;
    // The page information is read when the hook fires, so a handler sees what the store holds
    // then.
    const onFirstScreen = (handler: (pageInfo: PageInfo) => void) =>
      this.hook("pageDataAfterFirstScreen", () => handler(store.get("pageData.pageInfo") ?? {}));

    onFirstScreen(publishTheme);
    if (this.isLate) publishTheme(store.get("pageData.pageInfo") ?? {});
    onFirstScreen(enableAutomaticExposure);
    onFirstScreen((pageInfo) =>
      attempt(() => {
        const { pageSpm, pageSpmCubeMapper } = publishSettings(pageInfo);
        const { spma, spmb } = asRecord(pageSpm);
        replaceSpm(store, pageInfo, { spma: asString(spma), spmb: asString(spmb) });
        // Applied second, so the mapper wins part by part: with a.b on the page, spma c from
        // pageSpm and spmb d from the mapper give c.d.
        if (pageSpmCubeMapper) replaceSpm(store, pageInfo, mapSpm?.(pageSpmCubeMapper));
      }, onError),
    );
  };
}

function publishTheme({ theme, plugins }: PageInfo) {
  const headColor = window.$mosaiko?.customConfig?.headContainerBackground;
  // Later spreads win: the plugin's data over the page's theme, and the head colour over both.
  // Without a head colour no key is added, so an earlier value stays.
  window.__pageThemeConfig = {
    ...theme,
    ...asRecord(valueAt(plugins, themePlugin, "data")),
    ...(headColor ? { headBlockBackgroundColor: headColor } : undefined),
  };
  applyTheme(window.__pageThemeConfig);
}

/** The page logger then reports each module that has been 30 % in view for 300 ms. */
function enableAutomaticExposure({ customConfig }: PageInfo) {
  if (!isTrue(customConfig?.enableModAutoExp)) return;
  const rule = {
    logkey: "/daruvirududev.module.exp",
    tag: "div",
    filter: "data-mod-autoexp",
    props: ["gokey", "mod-version"],
    method: "POST",
    eltype: "spmc",
  };
  callLogger("setMetaInfo", "statora-auto-exp", JSON.stringify([rule]));
  callLogger("setMetaInfo", "statora-auto-exp-visible", "0.3");
  callLogger("setMetaInfo", "statora-auto-exp-duration", "300");
}

/** Returns what the settings plugin holds. */
function publishSettings({ customConfig, plugins }: PageInfo) {
  // Set before any parsing, so customConfig stays published when the plugin has no settings or
  // their JSON is invalid.
  window.__pageSettings = customConfig ?? {};
  const byName: unknown = typeof plugins === "string" ? JSON.parse(plugins) : plugins;
  const json = valueAt(byName, settingsPlugin, "data", "settings");
  const settings: unknown = json && JSON.parse(String(json));
  if (settings) window.__pageSettings = asRecord(settings);
  return asRecord(settings);
}

function replaceSpm(store: Store, pageInfo: PageInfo, { spma, spmb }: Spm = {}) {
  // A missing mapSpm, or one that finds nothing, also ends here, since undefined becomes {} by the
  // default.
  if (!spma && !spmb) return;
  window.__originalSpm = `${pageInfo.spma}.${pageInfo.spmb}`;
  if (spma) pageInfo.spma = spma;
  if (spmb) pageInfo.spmb = spmb;
  store.set("pageData.pageInfo", pageInfo);
}
