// Fakes of the other teams' modules that the mall's scripts start, at the URLs that the mall's registry gives them.
import type { PublishedTable } from "../../build/published.ts";

const fakes = [
  ["mui/searchbar/instance/default", "3.3.28", "search-bar"],
  ["mui/mallbar/index", "3.2.13", "side-bar"],
  ["mui/view-port-listen/index", "3.0.1", "viewport-listener"],
  ["mui/searchbar/instance/default-m", "3.3.28", "search-panel"],
  ["mui/global-nav/index", "3.0.3", "navigation-panel"],
  ["mui/city-selector/index", "3.1.0", "city-panel"],
  ["mui/nav-tab/sync", "3.2.14", "category-panel"],
  ["mui/tabs/sticky", "3.1.9", "sticky-tabs"],
  ["mui/pushwindow/index", "3.0.11", "push-window"],
  ["mui/backtop/index", "3.0.10", "back-to-top"],
] as const;

export const published: PublishedTable = {
  modules: fakes.map(([id, release, name]) => ({
    id,
    release,
    entry: `${name}.ts`,
    format: "tessel",
    bare: true,
    budget: 3,
  })),
};
