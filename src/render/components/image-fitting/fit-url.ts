import { globalScope } from "../../../shared/runtime";
import { fitGatewayUrl } from "./gateway-url";
import { isGatewayUrl, isStoreUrl } from "./hosts";
import type { FitOptions } from "./options";
import { fitStoreUrl } from "./store-url";
import { isWebp } from "./webp";

/**
 * The URL of a copy of the image that suits a box of so many CSS pixels; without a width, the screen's counts.
 * Images of other hosts stay as they are.
 */
export function getFitUrl(url?: string | null, width?: number, height?: number, callOptions?: FitOptions) {
  const options = { ...globalScope.crossimageConfig, ...callOptions };
  const original = url ?? "";
  if (!options.format && isWebp()) options.format = "webp";
  if (options.ignoreReg && original.search(options.ignoreReg) >= 0) return original;

  const [path = "", query] = original.split("?");
  const isGateway = isGatewayUrl(path);
  if (original && !isGateway && !isStoreUrl(path)) return original;
  const fitted = (isGateway ? fitGatewayUrl : fitStoreUrl)(path, width, height, options);
  return query ? `${fitted}?${query}` : fitted;
}
