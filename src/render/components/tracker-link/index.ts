import { watchPageVisibility } from "./click-back";

if (typeof window !== "undefined") watchPageVisibility();

export { TrackerLink, TrackerLink as default, type TrackerLinkProps } from "./tracker-link";
