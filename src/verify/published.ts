import type { PublishedTable } from "../../build/published.ts";
import { programVersion, seedVersion } from "./versions.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "punishpage", release: programVersion, entry: "entries/punishpage.ts", budget: 23.6 },
    {
      id: "punishpage-tracker",
      release: programVersion,
      entry: "entries/punishpage-tracker.ts",
      budget: 0.8,
    },
    { id: "punishpage-pc-wait", release: programVersion, entry: "entries/pc-wait.ts", budget: 2.2 },
    { id: "qrcode", release: "1.0.0", entry: "entries/qrcode.ts", budget: 4.5 },
    { id: "sentrel-seed", release: seedVersion, entry: "entries/sentrel-seed.ts", budget: 3.5 },
    { id: "sentrel-loader", release: "1.0.0", entry: "entries/sentrel-loader.ts", budget: 3.6 },
    { id: "sentrel-cookie-probe", release: "1.0.0", entry: "entries/cookie-probe.ts", budget: 2.9 },
  ],
};
