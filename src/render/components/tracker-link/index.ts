export { TrackerLink, TrackerLink as default, type TrackerLinkProps } from "./tracker-link";
