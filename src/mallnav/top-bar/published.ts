import type { PublishedTable } from "../../../build/published.ts";

const release = "3.4.17";
const folder = `vndq/global/${release}`;

export const published: PublishedTable = {
  scripts: [{ id: "vndq-global", release, entry: "index.ts", file: `${folder}/global.js`, budget: 14.7 }],
  modules: [
    {
      id: "vndq/global/global.css",
      release,
      entry: "styles/top-bar.css",
      file: `${folder}/global.css`,
      budget: 2.5,
    },
  ],
};
