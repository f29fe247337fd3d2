/*
 * Creates the cross-border render step without a drawer layout, and passes on the tab floors.
 */
import { createRenderStep } from "../../rendering/cross-border/page-tree";

export { TabPageFloors } from "../../rendering/cross-border/tab-page-floors";
export default createRenderStep();
