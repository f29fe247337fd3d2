import { imageHost } from "../../src/shared/settings/images.ts";
import { drawPicture } from "../page-data/pictures/index.ts";
import type { Service } from "../service.ts";

/** Pictures of goods, brands and places, drawn on request. */
export const service: Service = {
  hosts: [imageHost],
  handle({ url }) {
    const drawing = drawPicture(url.pathname);
    return drawing ? { type: "svg", body: drawing, asIs: true, keep: true } : undefined;
  },
};
