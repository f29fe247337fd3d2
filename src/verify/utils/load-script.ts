import { element } from "../../shared/markup";
import type { PageConfig } from "../page/config";
import { flagLinkNotInitialized } from "./feedback-flags";
import { reportStep } from "./step-reports";

export const widgetTimeoutMs = 30_000;

/** Loads a script. One with a name is reported, once, when it fails or takes too long; it may still come then. */
export function loadScript(
  src: string,
  onload?: () => void,
  config?: PageConfig,
  name?: string,
  notReport?: boolean,
  onFailure?: () => void,
) {
  let isSettled = false;
  const fail = (type: string, reason: string) => {
    if (isSettled) return;
    isSettled = true;
    onFailure?.();
    if (!config || !name || notReport) return;
    flagLinkNotInitialized();
    reportStep(config, type + name, `${name}.js_load_${reason}`);
  };
  setTimeout(() => fail("loadTimeout", "timeout"), widgetTimeoutMs);
  document.head.append(
    element("script", {
      src,
      charset: "UTF-8",
      crossorigin: "anonymous",
      onerror: () => fail("loadError", "error"),
      onload() {
        isSettled = true;
        onload?.();
      },
    }),
  );
}
