/*
 * Registers the page's entry module under the id that its shell requires.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/pmod-components-page/index", release: "1.0.0", entry: "components-page.tsx", budget: 10 },
  ],
};
