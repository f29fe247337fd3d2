import type { LoadOptions } from "../../../platform/modules/get-script";
import { attempt } from "../../../shared/guarded";
import { assetsHost, dailyAssetsHost } from "../../../shared/settings/cdn";
import { createErrorNotice, errorPageTimeoutMs, isBlank } from "../../shared/error-notice";

const defaultScript = `//${assetsHost}/@orvq/pcom-ark-act-error-page/1.0.0/index.js`;

/** Tells visitors that there is no page: by the error-page script, or by a plain notice when that lets them down. */
export function showErrorPage(scriptUrl = defaultScript) {
  if (!window.rozadere) return showNotice();
  let hasLoaded = false;
  const timer = setTimeout(() => {
    // A script that can't be parsed counts as loaded too.
    if (!hasLoaded || isBlank(document.body)) showNotice();
  }, errorPageTimeoutMs);
  const error = () => {
    clearTimeout(timer);
    showNotice();
  };
  const success = () => {
    hasLoaded = true;
  };
  attempt(() => loadErrorPage(scriptUrl, { success, error }), error);
}

/** Loads the error-page script, whatever comes of it. */
export function loadErrorPage(scriptUrl = defaultScript, callbacks: LoadOptions = {}) {
  const { rozadere } = window;
  const url = rozadere?.Config.useDailyAssets
    ? scriptUrl.replace(`//${assetsHost}/`, `//${dailyAssetsHost}/`)
    : scriptUrl;
  rozadere?.getScript(url, callbacks);
}

function showNotice() {
  const root = document.getElementById("root");
  if (!root) return;
  root.textContent = "";
  root.append(createErrorNotice());
}
