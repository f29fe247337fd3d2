import { type ComponentChildren, h } from "../../../src/platform/components";
import { TrackerLink } from "../../../src/render/components/tracker-link";
import { encodeText } from "../../../src/shared/values/text-encoding";

interface Props {
  href?: string;
  className: string;
  /** The module's name in log records. */
  module: string;
  /** What the link shows. */
  id: string;
  /** Its position in the module, from 1. */
  position: number;
  /** Log an exposure as well as a click. */
  tracksExposure?: boolean;
  children?: ComponentChildren;
}

/** A link whose log records say what it showed and where it stood. */
export function TrackedLink({ module, id, position, tracksExposure, ...link }: Props) {
  return (
    <TrackerLink
      {...link}
      data-spm={`d${position}`}
      data-track-type={tracksExposure ? "ALL" : "CLK"}
      data-track-params={{
        trackInfo: `/campaign.${module}-----id=${encodeText(id)}&pos=${position}`,
      }}
    />
  );
}
