/*
 * Creates the cross-border render step around the drawer layout and passes on the tab floors for
 * others to import.
 */
import { DrawerLayout } from "../../rendering/cross-border/drawer/drawer-layout";
import { createRenderStep } from "../../rendering/cross-border/page-tree";

export { TabPageFloors, type TabPageHandle } from "../../rendering/cross-border/tab-page-floors";
export default createRenderStep(DrawerLayout);
