/*
 * Declares the payment site's one script, with its release and budget.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "payment-site", release: "1.0.0", entry: "site-script.ts", budget: 1.2 }],
};
