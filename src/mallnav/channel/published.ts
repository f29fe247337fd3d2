import type { PublishedModule, PublishedTable } from "../../../build/published.ts";

const release = "1.0.0";

const pcModule = (name: string, file: string, budget: number): PublishedModule => ({
  id: `@orvq/${name}/index-pc`,
  release,
  entry: `pc/${file}.tsx`,
  budget,
});

const withStyles = (name: string, file: string, budget: number): PublishedModule[] => [
  pcModule(name, file, budget),
  { id: `@orvq/${name}/index-pc.css`, release, entry: `pc/${file}.css`, budget: 1.2 },
];

export const published: PublishedTable = {
  modules: [
    pcModule("orvqmod-mosaiko-hk-header", "header", 2),
    ...withStyles("pmod-mosaiko-hk-banner-pc-vyxa", "banner", 1.5),
    ...withStyles("pmod-mosaiko-hk-cat-panel-pc-vyxa", "category-panel", 2.4),
    pcModule("orvqmod-mosaiko-hk-top-pc", "floating-bar", 1.7),
    ...withStyles("orvqmod-mosaiko-hk-footer-nav-pc", "footer", 0.8),
  ],
  scripts: [
    { id: "import-title-bar", release, entry: "app-header/title-bar.ts", budget: 1.8 },
    { id: "import-header", release, entry: "app-header/header.ts", budget: 1.9 },
  ],
};
