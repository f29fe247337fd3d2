/*
 * Lays out up to five items as a grid of linked cells. The grid just picks the items and hands
 * each cell its position; the cell derives its class, image size and image place from that, so the
 * order of the list decides the look.
 */
import { h } from "../../../platform/components";
import { Picture } from "../../../render/components/picture";
import { TrackerLink } from "../../../render/components/tracker-link";
import { sizePx } from "./parts";

export interface Item {
  /** How it is imported. */
  refIntlTag?: number | string;
  itemTitle?: string;
  itemImg?: string;
  itemActPrice?: string;
  itemTagPrice?: string;
  itemUrl?: string;
}

const importTags: Record<number, { text: string; color: string } | undefined> = {
  71746: { text: "进口保税", color: "#66acaa" },
  68930: { text: "进口现货", color: "#ef4f51" },
  71810: { text: "海外直邮", color: "#7d47d9" },
};

/** A large cell and a small one, above up to three more. */
export function CategoryItemGrid({ items }: { items: Item[] }) {
  // One item still gives two cells, as the second falls back to an empty object. Of six items, two
  // are taken here and three by the slice below, so the sixth is dropped.
  const [large, second = {}, ...others] = items;
  return (
    <div className="items">
      {[large, second, ...others.slice(0, 3)].map((item, position) => (
        <CategoryItemCell key={position} data={item} xindex={position} />
      ))}
    </div>
  );
}

function CategoryItemCell({ data = {}, xindex }: { data?: Item; xindex: number }) {
  // The tag may come as 71746 or "71746". A missing one becomes NaN, finds no entry and shows no
  // label.
  const tag = importTags[Number(data.refIntlTag)];
  const isLarge = xindex === 0;
  const imageSize = isLarge ? 212 : 160;
  const image = (
    <Picture
      className="mosaiko-hk-cat-panel-pc-items-item-img"
      source={{ uri: data.itemImg }}
      style={sizePx(imageSize, imageSize)}
      alt=""
    />
  );
  return (
    <TrackerLink className={`cell cell-${xindex}`} href={data.itemUrl}>
      {tag && (
        <span className="import-tag" style={{ background: tag.color }}>
          {tag.text}
        </span>
      )}
      {!isLarge && image}
      <span className="cell-text">
        <span className="cell-title">{data.itemTitle}</span>
        <strong>¥{data.itemActPrice}</strong>
        <del>¥{data.itemTagPrice}</del>
      </span>
      {isLarge && image}
    </TrackerLink>
  );
}
