/*
 * Registers the plugin for the evoke interface when loaded.
 */
import { registerPlugin } from "../common/shared-values";
import { evokeUi } from "../plugins/evoke-ui";

registerPlugin(evokeUi);
