/*
 * Exports both slot clients, by name and as one default object, after running the pre-release
 * check.
 */
import { config } from "../../service/wrappers/component-gateway";
import { ChannelDynamic } from "./channel-dynamic";
import { Dynamic } from "./dynamic";
import { usePreReleaseGatewayIfAsked } from "./slot-services";

usePreReleaseGatewayIfAsked(config);

export { ChannelDynamic, Dynamic };
export default { ChannelDynamic, Dynamic };
