import type { PublishedTable } from "../../build/published.ts";

const release = "0.1.36";

export const published: PublishedTable = {
  scripts: [
    { id: "punishpage", release, entry: "entries/punishpage.ts", budget: 25.8 },
    {
      id: "punishpage-tracker",
      release,
      entry: "entries/punishpage-tracker.ts",
      budget: 0.8,
    },
    { id: "punishpage-pc-wait", release, entry: "entries/pc-wait.ts", budget: 1.5 },
    { id: "qrcode", release: "1.0.0", entry: "entries/qrcode.ts", budget: 4.2 },
    { id: "sentrel-seed", release: "1.1.0", entry: "entries/sentrel-seed.ts", budget: 4.5 },
    { id: "sentrel-loader", release: "1.0.0", entry: "entries/sentrel-loader.ts", budget: 4.7 },
    { id: "sentrel-cookie-probe", release: "1.0.0", entry: "entries/cookie-probe.ts", budget: 3.9 },
  ],
};
