/*
 * Describes the visit once, on first import; later importers share that result.
 */
import detection from "../../../loader/detector";
import { describeVisit } from "../visit";

export default describeVisit(detection, navigator.userAgent, location.search);
