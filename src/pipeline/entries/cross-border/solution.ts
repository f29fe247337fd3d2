/*
 * Exports the cross-border solution; importing it also calls `startInPage` with the same build.
 */
import { crossBorderSolution } from "../../solutions/builds";
import { createSolution, startInPage } from "../../solutions/solution";

export default createSolution(crossBorderSolution);

startInPage(crossBorderSolution);
