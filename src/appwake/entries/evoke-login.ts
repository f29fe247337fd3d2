/*
 * Registers the login plugin on loading, with no further call.
 */
import { registerPlugin } from "../common/shared-values";
import { evokeLogin } from "../plugins/evoke-login";

registerPlugin(evokeLogin);
