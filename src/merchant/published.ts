/*
 * Lists what this folder publishes: for each module its ids, release, entry and budget, scripts
 * and style sheets apart. The ids are built from the shared module names, so that page data and
 * the published files agree.
 */
import type { PublishedModule, PublishedTable } from "../../build/published.ts";
import { allianceModule, recruitmentModules } from "./module-names.ts";

/**
 * Shared by the recruitment modules, so a change releases them all. The alliance entries have
 * their own.
 */
const release = "1.0.0";

/** A module of the recruitment site and its style sheet. The renderer asks for "index" unless a page allows "-es6". */
const recruitment = (name: string, folder: string, budgets: [js: number, css: number]): PublishedModule[] => [
  {
    id: `${name}/index-es6`,
    also: [`${name}/index`],
    release,
    entry: `recruitment/${folder}/index.tsx`,
    budget: budgets[0],
  },
  { id: `${name}/index.css`, release, entry: `recruitment/${folder}/${folder}.css`, budget: budgets[1] },
];

const { navigation, desktopNavigation, home, intentionForm, footer } = recruitmentModules;

/**
 * `recruitment(home, "home", [12.5, 2.2])` gives two entries: the script
 * `recruitment/home/index.tsx` with 12.5 and the style sheet `recruitment/home/home.css` with 2.2.
 * The folder's name must therefore be its style sheet's name. The desktop navigation is written
 * out because it has no style sheet and answers to one more id.
 */
export const published: PublishedTable = {
  modules: [
    { id: `${allianceModule}/index-pc`, release: "1.2.5", entry: "alliance/site.tsx", budget: 5.9 },
    { id: `${allianceModule}/index-pc.css`, release: "1.2.5", entry: "alliance/alliance.css", budget: 2.5 },
    ...recruitment(navigation, "navigation", [3.5, 0.9]),
    ...recruitment(home, "home", [12.5, 2.2]),
    ...recruitment(intentionForm, "intention-form", [5.8, 1.3]),
    ...recruitment(footer, "footer", [1.5, 0.5]),
    {
      id: `${desktopNavigation}/index-es6`,
      also: [`${desktopNavigation}/index`, `${desktopNavigation}/index-pc`],
      release,
      entry: "recruitment/navigation/desktop-slot.tsx",
      budget: 0.4,
    },
  ],
};
