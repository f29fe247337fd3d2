import { imageGatewayHost, imageHost } from "../../../src/shared/settings/images.ts";
import type { Route } from "../../server/api.ts";

/** Functions that return SVG, by the image's name. `fixtures/images/shapes.ts` has what they are made of. */
export type Drawings = Record<string, () => string>;

/**
 * Serves drawings at `/<folder>/<name>.svg`, on the image host and behind the image gateway. Any other ending
 * ("orange.jpg_110x10000Q75.jpg") gets the same drawing, which fits every size and quality.
 */
export const imageRoute = (folder: string, drawings: Drawings): Route => ({
  host: [imageHost, imageGatewayHost],
  path: `/${folder}/:file`,
  handle({ params: { file = "" } }) {
    const name = file.replace(/\..*/, "");
    const draw = Object.hasOwn(drawings, name) ? drawings[name] : undefined;
    return draw && { type: "svg", body: draw(), verbatim: true, cache: true };
  },
});
