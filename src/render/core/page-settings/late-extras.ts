/*
 * Decides from the shell's flags and the page's switches which scripts to fetch after the first
 * screen. Modules are asked for by id through the page's loader, plain files through a script
 * element from the assets host.
 */
import { addScript } from "../../../shared/network/script-element";
import { assetsHost } from "../../../shared/settings/cdn";
import { isTrue } from "../../../shared/values/flags";
import type { UnknownRecord } from "../../../shared/values/objects";
import { securityScript } from "../lifecycle/lazy-scripts";

const ignore = () => {};

const requireForEffect = (id: string) => window.require?.([id], ignore, ignore);
const loadScript = (path: string) => addScript(`//${assetsHost}/${path}.js`).loaded;

/** Loads what the first screen can do without. None of it matters to the page if it fails. */
export function loadLateExtras(device: string | undefined, query: UnknownRecord = {}) {
  const switches = window.$mosaiko?.customConfig;
  // A shell's `__smbConfig` decides alone, even against `nosmb`; otherwise the page needs its
  // settings and a phone.
  const wantsBanner = window.__smbConfig
    ? isTrue(window.__smbConfig.enable)
    : switches && device === "phone" && !isTrue(switches.nosmb);
  if (
    wantsBanner &&
    query.force_no_smb !== "true" &&
    window.__inApp === false &&
    !window.__systemPreviewEnv
  ) {
    requireForEffect("@orvq/mui-lib-smartbanner/index");
  }

  if (!window.__disableAutoPushWindow) requireForEffect("@orvq/mui-hybrid/index");
  // `loadLazyScripts` leaves this script out of its combo when the flag is `true`.
  if (window.__lazyloadWardelo) loadScript(securityScript).catch(ignore);
  if (window.__isZcache === true && window.__isOrvqIntranet && switches && switches.nomtsdk !== "true") {
    loadScript("mui/mt-sdk/1.0.13/sdk.min").then(() => window.mtSdk?.init(), ignore);
  }
}
