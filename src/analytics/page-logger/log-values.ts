import { randomString } from "../../shared/random-ids";
import { setting } from "./meta-info";

/** The page's address as page views and records carry it. */
export const loggedAddress = () => String(setting("statora-p-url") || location.href.slice(0, 1200));

/** Tells apart what is otherwise the same request; reports of a failed one name it. */
export const newCacheNumber = () => randomString(7);
