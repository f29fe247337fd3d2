/*
 * Declares modules by id, release, entry file and budget. A helper turns one release into a pair
 * of entries, client and browser build, so both carry the same number. The table spreads that pair
 * for two releases: the client's entry file differs between them, the browser build's doesn't.
 */
import type { PublishedModule, PublishedTable } from "../../build/published.ts";

/** The page-data client and the service's browser build are one package. */
const fedata = (
  release: string,
  clientEntry: string,
  kind?: Pick<PublishedModule, "page">,
): PublishedModule[] => [
  {
    id: "@orvq/pmod-fedata/index-bundle",
    also: ["@orvq/pmod-fedata/index-es6"],
    release,
    entry: clientEntry,
    budget: 11.4,
    ...kind,
  },
  {
    id: "@orvq/pmod-fedata/build-data-service-polyfill",
    also: ["@orvq/pmod-fedata/build-data-service-polyfill-es6"],
    release,
    entry: "browser-service/index.ts",
    budget: 11.8,
    ...kind,
  },
];

export const published: PublishedTable = {
  modules: [
    ...fedata("5.1.23", "client/entries/current.ts"),
    ...fedata("5.1.22", "client/entries/earlier.ts", { page: "component" }),
    {
      id: "@orvq/pcom-dynamic/index",
      also: ["@orvq/pcom-dynamic/index-es6", "@orvq/pcom-dynamic/index-natyx"],
      release: "1.0.26",
      entry: "slots/index.ts",
      budget: 6.1,
    },
    {
      id: "@orvq/pcom-dynamic/index",
      also: ["@orvq/pcom-dynamic/index-es6"],
      release: "1.0.23",
      page: "component",
      entry: "joined-slots/entries/component.ts",
      budget: 5.2,
    },
    {
      id: "@orvq/mui-mosaiko-dynamic/channel",
      release: "6.0.2",
      entry: "joined-slots/entries/markup.ts",
      budget: 5,
    },
    {
      id: "@orvq/pcom-page-data-loader/index",
      release: "1.0.0",
      entry: "builder-loader/index.ts",
      budget: 5.2,
    },
  ],
};
