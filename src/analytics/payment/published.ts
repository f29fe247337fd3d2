import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "seed-logger", release: "1.1.0", entry: "seed-logger/script.ts", budget: 7.5 },
    { id: "vezezoruzav", release: "1.0.0", entry: "seeder/script.ts", budget: 1.4 },
    { id: "vodupathlo", release: "3.1.2", entry: "behaviour/entries/main-script.ts", budget: 11.9 },
    { id: "vodupathlo-newer", release: "3.1.10", entry: "behaviour/entries/newer-script.ts", budget: 12.1 },
  ],
  modules: [
    { id: "@orvq/vezezoruzav/index", release: "1.0.0", entry: "seeder/index.ts", bare: true, budget: 1.4 },
  ],
};
