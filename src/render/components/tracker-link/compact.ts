// The earlier release, which component pages carry. Modules import "index.ts"; the page's seed chooses the release.
import { type TrackerLinkProps, useTrackerLink } from "./tracker-link";

export const TrackerLink = (props: TrackerLinkProps) => useTrackerLink(props, {});

export default TrackerLink;
