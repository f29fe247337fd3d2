/*
 * Shows groups of links, each a title above its links. The first render is empty; the layout
 * effect then filters the groups into state, and rendering reads that state, so data that changes
 * later leaves the footer as it is.
 */
import { h, useLayoutEffect, useState } from "../../../platform/components";
import { TrackerLink } from "../../../render/components/tracker-link";
import { arrayOf, singleRow } from "./parts";
import "./footer.css";

interface LinkGroup {
  title?: string;
  color?: string;
  links?: { url?: string; title?: string }[];
}

export interface FooterData {
  linkConfig?: LinkGroup[];
}

/** Groups of links side by side. They are chosen once, after mounting. */
export default function Footer({ data = {} }: { data?: FooterData }) {
  const [groups, setGroups] = useState<LinkGroup[]>([]);
  useLayoutEffect(() => {
    // A group needs a title and at least one link besides gaps. The groups are stored with their
    // gaps, which is why rendering filters the links again.
    setGroups(arrayOf(data.linkConfig).filter((group) => group?.title && arrayOf(group.links).length));
  }, []);

  if (!groups.length) return null;
  return (
    <div className="mosaiko-hk-footer-nav-pc">
      <div className="lmr-hk-wrap">
        {groups.map(({ title, color, links }, position) => (
          <div key={position} className={position ? "link-group" : "link-group first"}>
            <h2 className="link-title red" style={{ color }}>
              {title}
            </h2>
            <div className="links">
              {arrayOf(links).map((link, index) => (
                <TrackerLink key={index} className="link" href={link.url}>
                  {link.title}
                </TrackerLink>
              ))}
            </div>
          </div>
        ))}
      </div>
    </div>
  );
}
Footer.getModuleRows = singleRow;
