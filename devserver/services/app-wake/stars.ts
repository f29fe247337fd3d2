/*
 * Holds the wake-up settings that the dev server keeps per star id. The constants and small
 * helpers build one shared base, and `add` lays a star's own settings over it and works out the
 * two flags that `wakeScript` reads. Three stars are there from the start. The base's nested
 * objects are shared, not copied, so changing one in place through a star shows in every star that
 * hasn't replaced it.
 */
import type { OpenAppConfig, TargetApp } from "../../../src/appwake/api.ts";
import {
  marketplaceAndroidDownloadUrl,
  marketplaceAppPackage,
  marketplaceDownloadUrl,
  marketplaceMobileHomePath,
  marketplaceMobileHost,
  marketplaceOpenPage,
  marketplaceUniversalLink,
  wakeImageUrl,
  wakeScriptHost,
} from "../../../src/shared/settings/app-wake.ts";

/** With the members that only the server and the apps read. */
type Served<Known> = Known & Record<string, unknown>;

export interface Star {
  config: Served<OpenAppConfig>;
  /**
   * `wakeScript` passes this on to the page, but loads the evoke-ui plugin either way.
   */
  evokeUIEnable: boolean;
  /**
   * Decides whether `wakeScript` adds the autofail-pop plugin.
   */
  autoFailPopEnable: boolean;
}

export const transitPath = "/app/callbeam/wakeup-transit/pages/download";

const targetApp: Served<TargetApp> = {
  androidAppKey: "31580442",
  androidPkgName: marketplaceAppPackage,
  apkUrl: marketplaceAndroidDownloadUrl,
  appDownLoadUrl: marketplaceDownloadUrl,
  cnName: "Vendaro",
  fixedParamsJson: "{}",
  iconUrl: wakeImageUrl("vendaro"),
  id: "13",
  iosAppKey: "31580443",
  name: "vendaro",
  openUiConfig: { bgColor: "#ff5000", text: "打开VendaroApp" },
  path: marketplaceOpenPage,
  protocol: "vndqopen",
  protocolPassParams: [],
  targetUrlKey: "h5Url",
  uaRegex: "OrvqApp\\(VNDQ\\/",
  ulkPath: marketplaceUniversalLink,
};

/**
 * `moreSdkConfig` is spread last, so it can override the sdkConfig defaults.
 */
const extra = (moreSdkConfig?: object) => ({
  shortlinkUlkConfig: JSON.stringify({ enabled: "true", uaRegexAllowlist: ["MicroMessenger"] }),
  localRoutingConfig: JSON.stringify({
    afcRouteEnabled: "false",
    afcRouteStarIds: [],
    afcRouteConfig: { bizCode: "", hostAndPath: "", query: "" },
  }),
  sdkPlugins: [{ enable: "true", title: "evoke-login", version: "1.0.39" }],
  prefetchAllowlist: JSON.stringify({
    starIds: ["2792", "2942", "261"],
    allowlist: ["pages-fast\\.m\\.vendaro\\."],
  }),
  sdkConfig: JSON.stringify({
    userActionCollect: "false",
    wxGuidePop: "true",
    wxGuidePopPic: wakeImageUrl("wechat-bubble"),
    transitPageGlobalEvoke: "false",
    disableClipboard: "false",
    ...moreSdkConfig,
  }),
});

const widget = (type: string, settings: object) => ({ type, jsonContent: JSON.stringify(settings) });

const pageConfig = (openWidgets: object[], btnMarginBottom = "0") => ({
  showUi: "true",
  useCommonPage: "false",
  openUiConfig: { btnMarginBottom, openWidgets },
});

/**
 * Switches are strings here: `add` compares with "true", so a boolean true would leave the star's
 * flag off.
 */
const common = {
  autoOpen: "true",
  timeout: "1500",
  popAfterAutoOpenFail: "false",
  globalOpen: "false",
  targetApp,
  extra: extra(),
  serverParams: { afcPromotionOpen: "false" },
  urlPassParams: [],
};

const toTransitPage = {
  action: "3",
  url: `https://${wakeScriptHost}${transitPath}?star_id=3027&cbmq_force_set_request=true`,
};

/** The wake-up configurations by star id. A test may change them, or add its own. */
export class Stars extends Map<string, Star> {
  constructor() {
    super();
    // A star's own `extra` replaces the shared one whole, so it is built afresh with the added
    // text. `add` returns the stored object, which is why the flag can still be changed here.
    this.add("3262", {
      extra: extra({ evokeUIText: "打开VendaroApp" }),
      pageConfig: pageConfig([widget("3", { position: "rt", margin: "140", text: "打开Vendaro" })]),
    }).evokeUIEnable = false;

    this.add("169", {
      popAfterAutoOpenFail: "true",
      autoTargetUrl: `https://${marketplaceMobileHost}${marketplaceMobileHomePath}?`,
      failover: { manualOpen: toTransitPage, ulk: toTransitPage },
      pageConfig: pageConfig([widget("1", { btnMarginBottom: "60" })], "60"),
    });

    // For `?_force_star_id=7`: what the other two don't show.
    this.add("7", {
      autoOpen: "false",
      failover: { manualOpen: { action: "4" } },
      pageConfig: pageConfig([widget("2", { bgImg: wakeImageUrl("top-banner") }), widget("1", {})]),
    });
  }

  add(id: string, own: Star["config"]) {
    // Later spreads win, one level deep: star 169's popAfterAutoOpenFail "true" beats the shared
    // "false", which makes its autoFailPopEnable true.
    const config = { id, ...common, ...own };
    const star: Star = {
      config,
      evokeUIEnable: true,
      autoFailPopEnable: config.popAfterAutoOpenFail === "true",
    };
    this.set(id, star);
    return star;
  }
}
