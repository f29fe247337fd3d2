/*
 * Merges the configuration sources of a page, a server rendering or a tab into one record, with
 * later sources overriding earlier ones key by key. That record then goes through `cardSettings`
 * or `renderSettings`, which turn loose values such as "1" into booleans, numbers and styles. The
 * page variant reads window globals, so the plugins must have published them first; the other two
 * work from their argument alone.
 */
import type { PageInfo, PageTheme } from "../../../pagedata/api";
import type { StyleRecord } from "../../../platform/components";
import { attempt } from "../../../shared/guarded";
import { asRecord, isObject, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { settingsPlugin, themePlugin } from "./page-plugins";

export interface CardSettings {
  useCardFlow: boolean;
  useHybridFeeds: boolean;
  cardFlowStyle?: { containerStyle?: StyleRecord; rowStyle?: StyleRecord };
  hybridFeedsStyle?: { containerStyle?: StyleRecord };
}

export interface RenderSettings extends CardSettings {
  /** A head block, with the body's block sliding over it. */
  useMultiRenderBlock: boolean;
  /** The body's block has a grab bar. */
  showIndicator: boolean;
  useDrawerMode: boolean;
  /** In design units. */
  drawerDefaultHeight: number;
  defaultExpandDrawer: boolean;
  drawerStyle?: StyleRecord;
  theme: PageTheme;
}

const defaultDrawerHeight = 334;

/**
 * Accepts 1, "1", true and "true"; anything else, such as undefined, 0 or "yes", is off.
 */
const isOn = (value: unknown) => ["1", "true"].includes(String(value));
/** Styles come from the page builder and go to the browser as they are. */
const styleOf = <Style>(value: unknown) => (isObject(value) ? (value as Style) : undefined);
const fromJson = (value: unknown) => asRecord(typeof value === "string" ? parseJson(value) : value);

const cardSettings = (config: UnknownRecord): CardSettings => ({
  useCardFlow: isOn(config.useCardFlow),
  useHybridFeeds: isOn(config.useHybridFeeds),
  cardFlowStyle: styleOf(config.cardFlowStyle),
  hybridFeedsStyle: styleOf(config.hybridFeedsStyle),
});

const renderSettings = (config: UnknownRecord, theme: PageTheme): RenderSettings => ({
  ...cardSettings(config),
  useMultiRenderBlock: isOn(config.useMultiRenderBlock),
  showIndicator: isOn(config.showIndicator),
  useDrawerMode: isOn(config.useDrawerMode),
  drawerDefaultHeight: Number(config.drawerDefaultHeight) || defaultDrawerHeight,
  defaultExpandDrawer: isOn(config.defaultExpandDrawer),
  drawerStyle: styleOf(config.drawerStyle),
  theme,
});

/** In a page, from what the plugins have published. */
export function pageRenderSettings(pageInfo: PageInfo | undefined) {
  const { $mosaiko, $lmg, __pageSettings, __pageThemeConfig } = window;
  // The empty styles come first, so they remain only where no source has the key.
  const config: UnknownRecord = {
    cardFlowStyle: {},
    hybridFeedsStyle: {},
    ...$mosaiko?.customConfig,
    ...asRecord($lmg?.customConfig),
    ...asRecord(__pageSettings?.customConfig),
  };
  // The theme decides only if the merged value is falsy. The text "0" is truthy, so it stays and
  // `isOn` reads it as off.
  config.showIndicator ||= __pageThemeConfig?.showIndicator;
  return renderSettings(config, __pageThemeConfig ?? pageInfo?.theme ?? {});
}

/** On the server, from the page's information alone. Here the page settings count by their top-level keys. */
export function serverRenderSettings(pageInfo: PageInfo | undefined) {
  // A new object, so the assignment below leaves the page's own customConfig unchanged.
  const config = { ...pageInfo?.customConfig, ...asRecord(valueAt(pageInfo, "$lmg", "customConfig")) };
  let theme = {};
  // If reading the settings throws, the config keeps its earlier values and the theme stays empty.
  attempt(
    () => {
      const plugins = fromJson(pageInfo?.plugins);
      Object.assign(config, fromJson(valueAt(plugins, settingsPlugin, "data", "settings")));
      theme = fromJson(valueAt(plugins, themePlugin, "data"));
    },
    (error) => console.error("parse plugin setting err", error),
  );
  return renderSettings(config, theme);
}

/** Of the page inside a tab. */
export function tabCardSettings(pageInfo: PageInfo | undefined) {
  const config = { ...pageInfo?.customConfig };
  const json = valueAt(pageInfo?.plugins, settingsPlugin, "data", "settings");
  function applySettings() {
    const { useCardFlow, useHybridFeeds, customConfig } = JSON.parse(String(json));
    // Both switches are always written, even when the JSON lacks them: {"useCardFlow":1} turns
    // hybrid feeds off although the page's customConfig has them on. Only the settings' nested
    // customConfig, assigned last, can override that.
    const switches = {
      useCardFlow: String(useCardFlow) === "1",
      useHybridFeeds: String(useHybridFeeds) === "1",
    };
    Object.assign(config, switches, customConfig);
  }
  if (json) attempt(applySettings, (error) => console.error("parse sub tabpage plugin data fail", error));
  return cardSettings(config);
}
