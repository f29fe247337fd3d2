/*
 * Requires the mall's solution, directly or after the built-ins if `Set` is missing, and shows a
 * notice if there is no loader. In the slower path `start` is the callback of the built-ins' own
 * `require`, so the solution can't be asked for before them.
 */
import { showNoticeIfBlank } from "../../shared/error-notice";
import { assetsHost } from "../../shared/settings/cdn";
import { builtIns, mallSolution } from "./solutions";

/** The same for the cross-border mall's home pages, with built-ins first where they are missing. */
export default function startMallSolution() {
  const { rozadere } = window;
  const { name, release } = builtIns;
  const start = () => window.require!([mallSolution], { error: showNoticeIfBlank, retry: "until there" });
  // Set ahead of the loader check, so the flag is there even when the start fails. `typeof`
  // doesn't throw on an undeclared name.
  window.__needBabelPolyfill = typeof Set === "undefined";
  if (!rozadere) return showNoticeIfBlank();
  if (!window.__needBabelPolyfill) return start();
  rozadere.getScript(`//${assetsHost}/@orvq/${name}/${release}/index.js`, {
    success: () => window.require!([`@orvq/${name}/index`], start),
    error(error?: { message?: string }) {
      throw new Error(`get script ${name} failed. ${error?.message || "no err msg"}`);
    },
  });
}
