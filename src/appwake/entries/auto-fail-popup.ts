/*
 * Registers the plugin as soon as the script is loaded.
 */
import { registerPlugin } from "../common/shared-values";
import { autoFailPopup } from "../plugins/auto-fail-popup";

registerPlugin(autoFailPopup);
