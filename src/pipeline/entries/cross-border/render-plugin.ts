/*
 * Creates the cross-border render plugin with `mapSpmByQuery` passed in.
 */
import { createRenderPlugin } from "../../rendering/cross-border/render-plugin";
import { mapSpmByQuery } from "../../rendering/cross-border/spm-mapping";

export default createRenderPlugin(mapSpmByQuery);
