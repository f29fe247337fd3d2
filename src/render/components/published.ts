/*
 * Declares which modules are published, each tying a public id to the source file behind it, with
 * its release and its budget. Families of related modules are listed or generated first, and
 * `published` then joins them with the single ones into one flat table. Several ids may belong to
 * one package, such as a script and its stylesheet, and each has a row of its own.
 */
import type { PublishedModule, PublishedTable } from "../../../build/published.ts";

/** Pipeline pages ask for "index-es6" where the browser, or the server, understands it. */
const bothEntries = (name: string) => ({ id: `@orvq/${name}/index`, also: [`@orvq/${name}/index-es6`] });

const floorTitles: PublishedModule[] = [
  {
    ...bothEntries("pcom-floor-title"),
    release: "0.1.4",
    page: "pipeline",
    entry: "floor-title/index.tsx",
    budget: 2.1,
  },
  {
    id: "@orvq/pcom-floor-title/index",
    release: "0.0.14",
    page: "component",
    entry: "floor-title/compact.ts",
    budget: 1.9,
  },
  { ...bothEntries("pcom-text-floor-title"), release: "0.0.1", entry: "floor-title/plain.tsx", budget: 1.5 },
  {
    ...bothEntries("pcom-lmg-website-floor-title"),
    release: "1.0.4",
    entry: "floor-title/cross-border.tsx",
    budget: 1.9,
  },
];

/**
 * The same split by `page` as for the floor titles: one id, two sources, and a budget for the
 * component page less than half the other.
 */
const trackerLinks: PublishedModule[] = [
  {
    ...bothEntries("pcom-tracker-link"),
    release: "0.4.1",
    page: "pipeline",
    entry: "tracker-link/index.ts",
    budget: 4.3,
  },
  {
    id: "@orvq/pcom-tracker-link/index",
    release: "0.1.3",
    page: "component",
    entry: "tracker-link/compact.ts",
    budget: 2,
  },
];

const importBase = Object.entries({
  "components/Text": "text.ts",
  "components/Button": "button.tsx",
  "utils/convert-color": "convert-color.ts",
}).map(([path, file]) => ({
  id: `@orvq/pcom-import-base/${path}/index`,
  release: "0.1.17",
  entry: `import-base/${file}`,
  budget: 1,
}));

const imageFittingEntries = {
  "core/kvro": "kvro",
  "core/oss": "oss",
  "utils/webp": "webp",
  "utils/quality": "quality",
  "utils/querySelect": "query-select",
};

export const published: PublishedTable = {
  modules: [
    ...floorTitles,
    ...trackerLinks,
    ...importBase,
    { id: "@orvq/vyxa-picture@3/index", release: "3.0.0", entry: "picture/index.ts", budget: 3.2 },
    { id: "@orvq/pcom-import-loading/index", release: "1.0.3", entry: "loading/index.tsx", budget: 1.3 },
    {
      id: "@orvq/pcom-import-loading/index.css",
      release: "1.0.3",
      entry: "loading/loading.css",
      budget: 0.6,
    },
    { id: "@orvq/pcom-page-error/index", release: "1.0.0", entry: "page-error/index.tsx", budget: 0.7 },
    {
      id: "@orvq/pcom-pull-to-refresh/index",
      release: "1.0.0",
      entry: "pull-to-refresh/index.ts",
      budget: 1,
    },
    {
      id: "@orvq/mui-h2-refresh/index",
      release: "5.0.0",
      entry: "pull-to-refresh/page-refresh.ts",
      budget: 0.4,
    },
    { id: "@orvq/pcom-orvqenv/index", release: "1.0.0", entry: "container/flags.ts", budget: 0.5 },
    { id: "@orvq/pcom-devicelevel/index", release: "1.0.0", entry: "container/device-level.ts", budget: 0.9 },
    {
      id: "@orvq/pcom-behavior-assist/index",
      release: "1.0.0",
      entry: "container/behavior-assist.ts",
      budget: 0.7,
    },
    { id: "@orvq/pcom-h2-swiper/index", release: "1.0.0", entry: "swiper/index.tsx", budget: 0.8 },
    { id: "@orvq/pcom-h2-swiper/engine", release: "1.0.0", entry: "swiper/engine.ts", budget: 3.3 },
    { id: "@orvq/vyxa-slider/index", release: "1.0.0", entry: "slider/index.tsx", budget: 1.1 },
    { id: "@orvq/vyxa-slider/index.css", release: "1.0.0", entry: "slider/slider.css", budget: 0.5 },
    { id: "@orvq/mui-h2-lazyload/index", release: "5.0.3", entry: "lazy-images/index.ts", budget: 1.7 },
    {
      id: "@orvq/mui-crossimage/index",
      also: ["mui/crossimage/index"],
      release: "5.0.5",
      entry: "image-fitting/index.ts",
      budget: 3.4,
    },
    ...Object.entries(imageFittingEntries).map(([path, file]) => ({
      id: `@orvq/mui-crossimage/${path}`,
      release: "5.0.5",
      entry: `image-fitting/entries/${file}.ts`,
      budget: 0.5,
    })),
  ],
};
