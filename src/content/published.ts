/*
 * Holds the table of scripts and modules to publish, each with its release, its budget and its
 * entry as a path below `src/content`. It is plain data, checked against the build's own type.
 */
import type { PublishedTable } from "../../build/published.ts";

/**
 * Shared by the `korb` script and its style sheet, so that both change release together. It is
 * also part of the style sheet's path, here `korb/1.0.0/korb.css`.
 */
const kitRelease = "1.0.0";

export const published: PublishedTable = {
  scripts: [
    { id: "chimeo-official-page", release: "0.0.14", entry: "official-page/page-script.tsx", budget: 35.1 },
    { id: "jquery", release: "4.1.0", entry: "widget-kit/dom-library.ts", budget: 28.3 },
    { id: "korb", release: kitRelease, entry: "widget-kit/kit.ts", budget: 10.7 },
    { id: "icon-sprite", release: "1.0.0", entry: "icon-sprites/interface-sprite.ts", budget: 2.2 },
    { id: "logo-sprite", release: "1.0.0", entry: "icon-sprites/logo-sprite.ts", budget: 1.8 },
    { id: "agreement", release: "1.0.0", entry: "agreement/agreement.ts", budget: 1.8 },
    { id: "console-page", release: "1.0.0", entry: "console/console-page.ts", budget: 0.9 },
    { id: "portal-counters", release: "1.0.0", entry: "portal/counters.ts", budget: 0.4 },
  ],
  modules: [
    {
      id: "@orvq/korb/index.css",
      release: kitRelease,
      entry: "widget-kit/styles/kit.css",
      file: `korb/${kitRelease}/korb.css`,
      budget: 2.5,
    },
  ],
};
