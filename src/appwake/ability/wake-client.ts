/*
 * Builds a pipeline function that waits for module renders and then adds at most one promotion
 * script. On the first render on a phone it marks the store, asks isPromotionWanted, which reads
 * the page's globals and URL, and lets addScript choose between the smart banner's loader and the
 * build's own library.
 */
import type { AbilityFunction } from "../../pipeline/api";
import { onServer } from "../../shared/runtime";
import { assetsHost } from "../../shared/settings/cdn";
import { isFalse, isTrue } from "../../shared/values/flags";
import { asString } from "../../shared/values/objects";
import type { Build } from "./builds";

declare global {
  interface Window {
    /** Tells the smart banner's loader to start by itself. */
    orvq_smartbanner_config?: { bizKey: string; pageCode: string; targetUrl: string };
  }
}

/** The pipeline plugin that offers the app on a phone, once the first screen stands. */
export const wakeClient = (build: Build): AbilityFunction =>
  function () {
    if (onServer) return;
    const onRender = () => {
      if (this.store.get("env.device") !== "phone" || this.store.get("wakeClient.inited")) return;
      // Set before the check, so a page that is refused once isn't asked again at later renders.
      this.store.set("wakeClient.inited", true);
      if (isPromotionWanted()) addScript(build);
    };
    this.hook("afterModuleRender", onRender, { once: build.once });
  };

function isPromotionWanted() {
  const { $mosaiko, __smbConfig, __inApp, __systemPreviewEnv = "" } = window;
  const switches = $mosaiko?.customConfig;
  // A shell's __smbConfig outranks the page: with { enable: true } the promotion is on even
  // without $mosaiko or with nosmb set.
  const isEnabled = __smbConfig ? isTrue(__smbConfig.enable) : !!switches && !isTrue(switches.nosmb);
  const isForcedOff = /force_no_(smb|cbmq)=true/.test(location.href);
  // An undefined __inApp counts as possibly in the app, so only a strict false passes.
  return (
    isEnabled && !isForcedOff && __inApp === false && !["preview", "maintain"].includes(__systemPreviewEnv)
  );
}

function addScript({ switchesOf, locate, defaultStarId }: Build) {
  const page = window.$mosaiko ?? {};
  const switches = switchesOf(page);
  if (isFalse(switches.configSwitch)) return;

  const script = document.createElement("script");
  if (isTrue(page.customConfig?.cbmqDegrade)) {
    window.orvq_smartbanner_config = { bizKey: "vendaro", pageCode: "smbDefault", targetUrl: location.href };
    script.src = `//${assetsHost}/app/smartbanner/loader/index.js`;
  } else {
    // The element reflects src and id as attributes when they are assigned, but not mode and
    // uasafe, hence setAttribute below.
    Object.assign(script, locate(asString(switches.cbmqStarId) || defaultStarId));
    // "Sitch" is how the page builder spells it.
    if (isTrue(switches.lazyModeSitch)) script.setAttribute("mode", "lazy");
    if (isTrue(switches.uaSafeSwitch)) script.setAttribute("uasafe", "true");
  }
  document.head?.append(script);
}
