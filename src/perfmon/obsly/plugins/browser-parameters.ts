import { globalScope } from "../../../shared/runtime";
import type { ObslyReporter } from "../reporter";

/** Product, version, system, platform and network. */
const requiredCodes = ["pr", "ve", "os", "fr", "nw"];

/** Asks the group's browser about itself. `params` names what to ask for, two letters each. */
export function obslybrowzoparamPlugin(reporter: ObslyReporter, options?: { params?: string }) {
  const { env, logger } = reporter;
  const wanted = options?.params;
  if (env === "nodejs" || typeof wanted !== "string") return;
  logger.log("obslybrowzoparamPlugin已开启");
  const params = requiredCodes.reduce((codes, code) => (codes.includes(code) ? codes : codes + code), wanted);
  try {
    const calls = globalScope.browzoapi?.biz;
    if (!calls) throw new Error("browzoapi is not exist");
    calls.browzoparams({
      params,
      success(value) {
        reporter.browzo_param = value || "";
      },
    });
  } catch (error) {
    logger.warn("get browzo_param_str error: ", error);
    reporter.browzo_param_str = params;
  }
}
obslybrowzoparamPlugin.pluginId = "browzoparam";
