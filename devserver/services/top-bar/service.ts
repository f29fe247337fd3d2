import type { Service } from "../../server/api.ts";
import { contentRoutes } from "./content.ts";
import { destinationRoutes } from "./destinations.ts";
import { memberRoutes } from "./members.ts";
import { outsideScriptRoutes } from "./outside-scripts.ts";

/** What the marketplace's top bar and phone toolbar talk to and lead to. The cart is in `../cart`. */
export const service: Service = {
  routes: [...memberRoutes, ...contentRoutes, ...outsideScriptRoutes, ...destinationRoutes],
};
