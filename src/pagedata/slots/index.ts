export { ChannelDynamic } from "./channel-dynamic";
export { Dynamic } from "./dynamic";
