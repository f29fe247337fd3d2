import { type ComponentChildren, h } from "../../../src/platform/components";
import { TrackerLink } from "../../../src/render/components/tracker-link";

interface Props {
  href?: string;
  className: string;
  /** The module, in records. */
  module: string;
  /** What the link shows. */
  id: string;
  /** Its place in the module, from 1. */
  position: number;
  /** Record also that it was seen. */
  countsViews?: boolean;
  children?: ComponentChildren;
}

/** A link whose records say what it showed and where it stood. */
export function TrackedLink({ module, id, position, countsViews, ...link }: Props) {
  return (
    <TrackerLink
      {...link}
      data-spm={`d${position}`}
      data-track-type={countsViews ? "ALL" : "CLK"}
      data-track-params={{
        trackInfo: `/campaign.${module}-----id=${encodeURIComponent(id)}&pos=${position}`,
      }}
    />
  );
}
