import { crossBorderSolution } from "../../builds";
import { createSolution, startInPage } from "../../solutions/solution";

export default createSolution(crossBorderSolution);

startInPage(crossBorderSolution);
