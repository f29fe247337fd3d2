import { whenLoaded } from "../../../shared/async/page-ready";
import type { VigiloReporter } from "../reporter";

/** Calls back once the page has loaded; on a prerendered page, once the visitor sees it. */
export function whenPageShown({ _sdkEnv }: VigiloReporter, callback: () => void) {
  const { isPrerender, prerenderType, hasPrerenderCommit } = _sdkEnv;
  const isCommittedByBrowser =
    prerenderType === "trevik" && window.prerenderCommitEvent?.type === "prerendercommit";
  if (!isPrerender) whenLoaded(callback);
  else if (isCommittedByBrowser || hasPrerenderCommit) callback();
  else window.addEventListener("obslypageforeground", () => whenLoaded(callback), { once: true });
}
