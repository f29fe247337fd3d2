/*
 * Gives other abilities one function for the page's data and one for its stored fallback copy, and
 * hands the page's information to `mirrorPageInfo`. The options are worked out once, when the
 * plugin is set up, and both functions close over them.
 */
import type { AbilityFunction } from "../engine/ability-context";
import { messageOf, pushTubeError } from "../shared/tube-error";
import { type DataOptions, fallbackOptions } from "./data-options";
import { mirrorPageInfo } from "./first-screen/page-mirror";
import type { DataSources } from "./request/data-sources";

/** The plugin lets other abilities request the page's data, and mirrors the page's information for module code. */
export function createDataPlugin(sources: DataSources): AbilityFunction<DataOptions> {
  const { build } = sources;

  const reportFailure = (name: string) => (error: unknown) => {
    if (build.reportsPluginFailures) {
      pushTubeError({ code: `tubes_data-ability_${name}`, message: messageOf(error) || name, sampling: 1 });
    }
    // Rethrown so that the caller still gets the rejection; without this the promise would resolve
    // to undefined.
    throw error;
  };

  return function offerPageData(declared) {
    const options = build.withPageOverrides?.(declared, declared.url || location.href) ?? declared;
    const fallback = fallbackOptions(options);
    const requestOptions = { ...fallback, gatxApiName: options.gatxApiName, ...build.transportOf(options) };
    // The caller's `overrides` are spread last, so they win over the page's own options for that
    // one request.
    this.define("getJumbrelDataFromAbilityPageData", (overrides, params) =>
      sources
        .requestPageData(this, params, { ...requestOptions, ...overrides })
        .catch(reportFailure("getJumbrelPageDataError")),
    );

    // This one takes the production files in the pre-release environment too.
    const production = { ...fallback, bottomUrlPrefixPreEnv: undefined };
    this.define("getBottomDataFromAbilityPageData", (url = location.href) =>
      sources.fetchFallbackDocument(this, url, production).catch(reportFailure("getBottomDataError")),
    );

    this.hook("pageDataAfGetFirstScreenDataBfStore", ({ params }) => mirrorPageInfo(params));
    // With `isLate` set, what the store already holds is mirrored at once, as a shallow copy,
    // without waiting for the hook.
    if (this.isLate) mirrorPageInfo({ ...this.store.get("pageData") });
  };
}
