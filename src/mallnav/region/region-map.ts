/*
 * Passes the shared region table on as a default export.
 */
import { regionMap } from "../../shared/regions";

export default regionMap;
