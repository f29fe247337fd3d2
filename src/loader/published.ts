import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "safari-jump", release: "1.0.0", entry: "bootstrap/safari-jump.ts" }],
};
