/*
 * Shows the nested `data` list of the section's entry as picture links inside a `Scroller`. The
 * tracking positions count from 1, so the item at index 0 is marked `banner-1`.
 */
import { h } from "../../../platform/components";
import { asRecord } from "../../../shared/values/objects";
import { Picture, Scroller } from "../blocks/common";
import { readList, type SectionProps } from "../page-data";

export const Banner = ({ data }: SectionProps) => (
  <div className="chmz-mod-banner" data-spm="banner">
    <Scroller>
      {readList(asRecord(data).data, "img", "href", "title", "desc").map(
        ({ img, href, title, desc }, index) => (
          <a className="card picture-card" href={href} data-spm={`banner-${index + 1}`}>
            <Picture src={img} />
            <h2>{title}</h2>
            <p>{desc}</p>
          </a>
        ),
      )}
    </Scroller>
  </div>
);
