import type { ModuleInfo } from "../../pagedata/api";
import { attempt } from "../../shared/guarded";
import { localStore } from "../../shared/storage";
import { asArray, asRecord, isObject, type UnknownRecord, valueAt } from "../../shared/values/objects";
import type { AbilityContext } from "../engine/ability-context";
import { lacksAllCode, modulesWithoutCode } from "../shared/missing-code";
import { expirySuffix, type StoredSnapshot, storageKey } from "./snapshot-format";

const defaultModuleCount = 6;
/** A snapshot lasts this long past the end of its day. */
const graceMs = 10_000;
/** Time for the page's images to be painted under the overlay. */
const fadeDelayMs = { ios: 100, android: 300 };
const tabElementIds = ["page-tab-bar", "page-center-tab-view"];

/** Stores the first screen for the next visit, and takes away the overlay that the shell has made of the last one. */
export default function keepSnapshot(this: AbilityContext) {
  if (typeof document === "undefined") return;
  const { hook, store } = this;
  let serverMarkup: string | undefined;
  /** There are some already when this code comes late. */
  let firstModules: ModuleInfo[] = store.get("pageData.modules") ?? [];
  let isOverlayShown = true;
  let isRendered = false;
  let isSaveDue = false;

  // The second screen is due after a fixed time, also while the first one's code is on its way.
  function saveIfReady() {
    if (!isSaveDue || !(serverMarkup || isRendered)) return;
    isSaveDue = false;
    saveSnapshot(serverMarkup);
  }

  hook("pageDataAfGetFirstScreenDataBfStore", ({ params }) => {
    serverMarkup = params.html || serverMarkup;
    firstModules = [...(params.modules ?? [])];
  });
  hook("afterModuleRender", () => {
    // As long as floors are on their way, the last snapshot shows more than the page.
    const missing = modulesWithoutCode(store, firstModules);
    isRendered = !missing.some((module) => this.module.isUnderWay?.(module)) && !lacksAllCode(store);
    if (isOverlayShown && isRendered) {
      isOverlayShown = false;
      attempt(fadeOverlay, (error) => console.error("page-cacheHtml-REMOVE_ERROR:", error));
    }
    saveIfReady();
  });
  function updateSnapshot() {
    isSaveDue = !!isWanted(snapshotConfig());
    if (isSaveDue) saveIfReady();
    else removeSnapshot();
  }
  hook("pageDataBeforeFellowScreen", updateSnapshot, { once: true });
}

const snapshotConfig = () =>
  asRecord(valueAt(window.$mosaiko, "$lmg", "customConfig") ?? window.$mosaiko?.customConfig);

const removeSnapshot = () =>
  localStore.remove(storageKey(window.$mosaiko?.id), (error) => console.error("snapshot 移除失败::", error));

function saveSnapshot(serverMarkup: string | undefined) {
  const config = snapshotConfig();
  const key = storageKey(window.$mosaiko?.id);
  try {
    const snapshot: StoredSnapshot = {
      html: serverMarkup ?? copyFirstModules(config),
      type: serverMarkup ? "ssr" : "csr",
      rootStyle: document.documentElement.getAttribute("style"),
      bodyStyle: document.body.getAttribute("style"),
    };
    localStorage.setItem(key, JSON.stringify(snapshot));
    if (serverMarkup || !config.disableSnapshotExpire) {
      localStorage.setItem(key + expirySuffix, String(new Date().setHours(23, 59, 59, 999) + graceMs));
    }
  } catch (error) {
    console.error("snapshot 存储失败::", error);
    // Where there was room for the markup but not for its expiry, it would be shown for ever.
    removeSnapshot();
  }
}

function isWanted({ enableSnapshot, isSnapshotPage, snapshotList, isChannel }: UnknownRecord) {
  if (!enableSnapshot || location.href.includes("disableSnapshot=true")) return false;
  const isListed = asArray(snapshotList).map(String).includes(String(window.$mosaiko?.id));
  return (
    isSnapshotPage || (isListed && (isObject(window.__tavrix_environment__) || String(isChannel) === "true"))
  );
}

function copyFirstModules({ snapshotModuleBlackList, snapshotModuleLength }: UnknownRecord) {
  // The setting is the index of the last one.
  const count = Number(snapshotModuleLength ?? defaultModuleCount) + 1;
  return Array.from(document.querySelectorAll("#recyclerview > div"))
    .filter(({ id }) => !tabElementIds.includes(id))
    .filter((child) => !asArray(snapshotModuleBlackList).includes(child.getAttribute("mod-name")))
    .slice(0, count)
    .map(({ outerHTML }) => outerHTML)
    .join("");
}

function fadeOverlay() {
  const overlay = document.getElementById("snapshot");
  if (!overlay) return;
  const remove = () => location.href.includes("preserve_snapshot=true") || overlay.remove();
  for (const type of ["transitionend", "webkitTransitionEnd"]) {
    overlay.addEventListener(type, ({ target }) => target === overlay && remove());
  }
  const os = /iphone|ipad|ipod/i.test(navigator.userAgent) ? "ios" : "android";
  setTimeout(() => {
    overlay.classList.add("hide");
    if (!window.__snapshot_click__) return;
    const gokey = `phoneos=${os}&istavrix=${isObject(window.__tavrix_environment__)}`;
    window.tallyx?.record?.("/daruvirududev.moduleEXP.snapshotclick", "EXP", gokey, "GET");
  }, fadeDelayMs[os]);
}
