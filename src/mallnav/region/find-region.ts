import type { Region } from "../../shared/regions";
import { hasOwn } from "../../shared/values/objects";
import regionMap from "./region-map";

const regions: Record<string, Region> = regionMap;

/** The row of the published table, which pages may add to; GLOBAL stands for all ids that it lacks. */
export const regionOf = (id: string) => (hasOwn(regions, id) && regions[id]) || regionMap.GLOBAL;
