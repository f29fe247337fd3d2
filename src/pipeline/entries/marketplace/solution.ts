/*
 * Exports the marketplace solution; importing it also calls `startInPage` with the same build.
 */
import { marketplaceSolution } from "../../solutions/builds";
import { createSolution, startInPage } from "../../solutions/solution";

export default createSolution(marketplaceSolution);

startInPage(marketplaceSolution);
