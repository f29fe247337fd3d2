/*
 * Renders an article with a picture and text, followed by small cards of the goods that belong to
 * it. The cards count their positions from 1 and are logged as "origin".
 */
import { h } from "../../../src/platform/components";
import { GoodsCard, singleRow } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./origin-story.css";

export default function OriginStory({ data }: ModuleProps<"@orvq/pmod-origin-story">) {
  const { story, items } = data;
  // The size goes into the image's attributes, so that the browser knows its proportions before
  // the lazy download has begun.
  const { src, width, height } = story.image;
  return (
    <article className="story">
      {/* Inline, so that it fits without the style sheet too. */}
      <img src={src} width={width} height={height} alt="" loading="lazy" style={{ maxWidth: "100%" }} />
      <div className="story-text">
        <h3>{story.title}</h3>
        <p>{story.text}</p>
      </div>
      <div className="story-goods">
        {items.map((goods, index) => (
          <GoodsCard key={goods.itemId} goods={goods} shape="small" module="origin" position={index + 1} />
        ))}
      </div>
    </article>
  );
}
OriginStory.getModuleRows = singleRow;
OriginStory.getModuleRowHeight = 960;
