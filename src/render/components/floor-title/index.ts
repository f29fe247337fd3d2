/*
 * In a browser, starts listening for hidden titles; exports the component.
 */
import { listenForHiddenTitles } from "./hide-registry";

if (typeof window !== "undefined") listenForHiddenTitles();

export { FloorTitle, FloorTitle as default } from "./floor-title";
