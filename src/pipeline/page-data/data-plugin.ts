import type { AbilityContext } from "../engine/ability-context";
import { pushTubeError } from "../shared/tube-error";
import type { DataOptions } from "./data-options";
import {
  fallbackOptions,
  fetchFallbackDocument,
  requestPageData,
  withPageOverrides,
} from "./page-data-sources";
import { mirrorPageInfo } from "./page-mirror";

/** Lets other abilities ask for the page's data, and shows the page's information to module code. */
export default function (this: AbilityContext, given: DataOptions) {
  const options = withPageOverrides(given, given.url || location.href);
  const { gatxApiName, gatxParam } = options;

  this.define("getJumbrelDataFromAbilityPageData", (overrides?: object, params?: Record<string, unknown>) =>
    reporting(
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

  this.define("getBottomDataFromAbilityPageData", (address = location.href) => {
    const { bottomUrlPrefixPreEnv: _, ...everywhere } = fallbackOptions(options);
    return reporting("getBottomDataError", fetchFallbackDocument(this, address, everywhere));
  });

  this.hook("pageDataAfGetFirstScreenDataBfStore", ({ params }) => mirrorPageInfo(params));
}

function reporting<Result>(what: string, result: Promise<Result>) {
  return result.catch((error) => {
    pushTubeError({ code: `tubes_data-ability_${what}`, message: error?.message || what, sampling: 1 });
    throw error;
  });
}
