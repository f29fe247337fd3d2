import { usePreReleaseGatewayIfAsked } from "./gateway-call";

export { ChannelDynamic } from "./channel-dynamic";
export { Dynamic } from "./dynamic";

usePreReleaseGatewayIfAsked();
