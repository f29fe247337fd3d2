/*
 * Creates the cross-border render plugin without an SPM mapping.
 */
import { createRenderPlugin } from "../../rendering/cross-border/render-plugin";

export default createRenderPlugin();
