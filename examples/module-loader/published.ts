/*
 * Lists the modules that the loader's tour is made of. The style sheet has an entry of its own,
 * under the script's id with .css added. The id that ends in nowhere must stay out of this list,
 * since tour.ts asks for it to show a missing module.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/pmod-loader-tour/index", release: "1.0.0", entry: "tour.ts", budget: 10 },
    { id: "@orvq/pmod-loader-tour/index.css", release: "1.0.0", entry: "tour.css", budget: 10 },
    { id: "@orvq/pmod-loader-facts/index", release: "1.2.0", entry: "loader-facts.ts", budget: 10 },
    { id: "@orvq/pmod-hen/index", release: "2.0.1", entry: "hen.ts", budget: 10 },
    { id: "@orvq/pmod-egg/index", release: "2.0.3", entry: "egg.ts", budget: 10 },
    { id: "@orvq/pmod-late-guest/index", release: "1.0.0", entry: "late-guest.ts", budget: 10 },
  ],
};
