// Icons and a centre tab that operators have chosen. The channel's other pages store them; the bar only reads.
import { element } from "../../shared/markup";
import { localStore } from "../../shared/storage";
import { safeUrl } from "../../shared/urls/safe-url";
import { asArray, asRecord, asString } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { iconOf, setLabel, tabsOf } from "./tabs";
import type { Variant } from "./variant";

/**
 * Storage may hold the flag as a boolean or as text. Other truthy values, such as 1, count as off.
 */
const isOn = (flag: unknown) => flag === true || flag === "true";

/** The centre tab and the others take different members of the same record. */
function readSetting(stored: unknown) {
  const setting = asRecord(stored);
  return {
    href: safeUrl(setting.href),
    title: asString(setting.title),
    normalIcon: asString(setting.normalIcon),
    activeIcon: asString(setting.activeIcon),
    gifIcon: asString(setting.gifIcon),
    /** Among the normal tabs, from 1. */
    tabIndex: Number(setting.tabIndex),
    isActLayer: isOn(setting.isActLayer),
    isPushWindow: isOn(setting.isPushWindow),
  };
}

export type TabSetting = ReturnType<typeof readSetting>;

/**
 * `startTabBar` runs this before `handleTaps`, so a centre tab that is inserted here gets its
 * click listener along with the rest.
 */
export function applyStoredSettings(bar: HTMLElement, variant: Variant) {
  const keys = variant.storageKeys;
  const center = parseJson(localStore.get(keys.center) || "{}");
  const others = parseJson(localStore.get(keys.tabs) || "[]");
  // A missing record was read as an empty object or list, so `undefined` means text that couldn't
  // be parsed. One broken record discards both, and the bar stays as the server wrote it.
  if (center === undefined || others === undefined) {
    localStore.remove(keys.center);
    localStore.remove(keys.tabs);
    return;
  }
  applyCenter(bar, readSetting(center), variant);

  const normalTabs = bar.querySelectorAll<HTMLElement>(".normal-item");
  for (const setting of asArray(others).map(readSetting)) {
    // Centre tabs lack the class `normal-item` and aren't counted: in a bar of five with the
    // centre third, a `tabIndex` of 3 means the fourth tab. A missing index becomes NaN and 0
    // becomes -1, and neither finds a tab.
    const tab = normalTabs[setting.tabIndex - 1];
    if (!tab) continue;
    const isActive = tab.classList.contains("active");
    variant.updateNormalTab(tab, setting, isActive);
    // The active tab is left out, or the animation would replace its active icon.
    if (!isActive) animateLater(tab, setting);
  }
}

function applyCenter(bar: HTMLElement, setting: TabSetting, variant: Variant) {
  const tabs = tabsOf(bar);
  if (!setting.normalIcon || !tabs.length) return;
  const { existing, insertBefore } = variant.centerIndexes(tabs.length);
  let tab = tabs[existing];
  // The tab in the middle is reused only if it is marked as a centre tab. Otherwise a new one is
  // made, which needs a link and a title as well as the icon. If no tab stands at `insertBefore`,
  // it goes to the end of the bar.
  if (tab?.dataset.centerAct === "true") updateCenterTab(tab, setting);
  else if (setting.href && setting.title) {
    tab = bar.insertBefore(createCenterTab(setting, variant), tabs[insertBefore] ?? null);
  } else return;
  variant.markCenterTab(tab, setting);
  animateLater(tab, setting);
}

function updateCenterTab(tab: HTMLElement, { normalIcon, title, href, isPushWindow }: TabSetting) {
  const icon = iconOf(tab);
  icon?.setAttribute("src", normalIcon);
  icon?.classList.add("center-act");
  setLabel(tab, title);
  // An absent link or title leaves the one that the server wrote.
  if (href) tab.setAttribute("href", href);
  // `opensWindow` tests `disabled`, so these attributes decide how a tap is handled. They are also
  // removed, as the server may have written them for an earlier setting.
  for (const [name, value] of Object.entries({ target: "_blank", disabled: "disabled" })) {
    if (isPushWindow) tab.setAttribute(name, value);
    else tab.removeAttribute(name);
  }
}

function createCenterTab({ href, title, normalIcon }: TabSetting, { newCenterClass }: Variant) {
  const icon = element("img", { class: "tabbar-item-img center-act", src: normalIcon, alt: "" });
  return element(
    "a",
    { class: `tabbar-item ${newCenterClass}`, "data-spm": "dcenter", "data-center-act": "true", href },
    element("span", { class: "tabbar-item-img-wrapper" }, icon),
    element("span", { class: "tabbar-text" }, title),
  );
}

/** An animated icon is large: the still one shows until it has loaded. */
function animateLater(tab: HTMLElement, { gifIcon }: TabSetting) {
  if (gifIcon) element("img", { onload: () => iconOf(tab)?.setAttribute("src", gifIcon), src: gifIcon });
}
