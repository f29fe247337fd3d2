/*
 * Lists one script, service-access, whose entry is service-access.ts.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "service-access", release: "1.0.0", entry: "service-access.ts", budget: 10 }],
};
