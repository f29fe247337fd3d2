/*
 * Sorts the quality entries into three kinds of card and places the kinds in a fixed order, wide,
 * tall, then small, whatever their order in the data. Within a kind the data's order stays.
 */
import { h, View } from "../../../platform/components";
import { background } from "../../background";
import type { AllianceSiteData } from "../site-data";

/**
 * The numbers are what the data has in `types`.
 */
const cardTypes = { tall: 1, small: 2, wide: 3 };

export function QualityCards({ quality }: Pick<AllianceSiteData, "quality">) {
  // `types` arrives as a string, so "3" is converted before it is compared. An empty one gives 0,
  // which is no kind, and the entry isn't shown.
  const cards = (kind: keyof typeof cardTypes) =>
    quality
      .filter(({ types }) => Number(types) === cardTypes[kind])
      .map(({ pic, title, desc, url }, index) => (
        <a
          key={index}
          className={`alliance-card is-${kind}`}
          href={url || undefined}
          target="_blank"
          rel="noopener"
        >
          <View className="alliance-card-picture" style={background(pic)} />
          <div className="alliance-card-text">
            <h3>{title}</h3>
            <p>{desc}</p>
          </div>
        </a>
      ));
  return (
    <div className="alliance-cards">
      {cards("wide")}
      {cards("tall")}
      <div className="alliance-small-cards">{cards("small")}</div>
    </div>
  );
}
