import type { AbilityContext } from "../engine/ability-context";
import { messageOf, pushTubeError } from "../shared/tube-error";
import type { DataOptions } from "./data-options";
import { mirrorPageInfo } from "./first-screen/page-mirror";
import {
  fallbackOptions,
  fetchFallbackDocument,
  requestPageData,
  withPageOverrides,
} from "./page-data-sources";

/** Lets other abilities request the page's data, and mirrors the page's information for module code. */
export default function offerPageData(this: AbilityContext, declared: DataOptions) {
  const options = withPageOverrides(declared, declared.url || location.href);
  const { gatxApiName, gatxParam } = options;

  this.define("getJumbrelDataFromAbilityPageData", (overrides, params) =>
    reportFailure(
      "getJumbrelPageDataError",
      requestPageData(this, params, {
        ...fallbackOptions(options),
        gatxApiName,
        dataType: gatxParam?.dataType,
        type: gatxParam?.type,
        ...overrides,
      }),
    ),
  );

  // This one takes the production files in the pre-release environment too.
  const production = { ...fallbackOptions(options), bottomUrlPrefixPreEnv: undefined };
  this.define("getBottomDataFromAbilityPageData", (url = location.href) =>
    reportFailure("getBottomDataError", fetchFallbackDocument(this, url, production)),
  );

  this.hook("pageDataAfGetFirstScreenDataBfStore", ({ params }) => mirrorPageInfo(params));
}

function reportFailure<Result>(name: string, result: Promise<Result>) {
  return result.catch((error) => {
    pushTubeError({ code: `tubes_data-ability_${name}`, message: messageOf(error) || name, sampling: 1 });
    throw error;
  });
}
