/*
 * Lays out a section with `Picture` at three widths, as a backdrop to a line of text, and in a
 * strip that loads lazily. Load events feed the captions and the counter, so both change only
 * after the browser has finished with an image.
 */
import { h, useState } from "../../src/platform/components";
import { ScrollView } from "../../src/platform/components/scrolling";
import { Picture } from "../../src/render/components/picture";
import { size } from "./device";
import { goods, scene } from "./goods";

/**
 * One flat list in shelf order; its length is the total shown beside the counter.
 */
const all = goods.flatMap(({ items }) => items);

export function Pictures() {
  return (
    <section className="pictures">
      <h2>Pictures</h2>
      <p className="about">Each is asked for in the width that its place needs.</p>
      <div className="sizes">
        {[80, 220, 290].map((width) => (
          <SizedPicture key={width} width={width} />
        ))}
      </div>
      <Picture
        className="behind"
        source={{ uri: scene("winter-lake") }}
        resizeMode="cover"
        style={{ height: size(320) }}
      >
        <p>A box with a picture behind it</p>
      </Picture>
      <LazyStrip />
    </section>
  );
}

/**
 * The width is in design units, which `size` converts: 220 becomes 114px on a PC and 220rpx on a
 * phone. The 400 by 400 given to `Picture` is the same for all three.
 */
function SizedPicture({ width }: { width: number }) {
  const [asked, setAsked] = useState("");
  // Takes the digits between `_` and `x` in the loaded address, so `_300x300` gives `300`; an
  // address without them gives `its own`.
  const read = ({ currentTarget }: Event) =>
    setAsked(/_(\d+)x/.exec((currentTarget as HTMLImageElement).src)?.[1] ?? "its own");
  return (
    <figure>
      <Picture
        source={{ uri: goods[0]!.items[0]!.picture }}
        alt="Oranges"
        style={{ width: size(width) }}
        width={400}
        height={400}
        onLoad={read}
      />
      <figcaption>
        {size(width)}
        <br />
        {asked && `gets ${asked} px`}
      </figcaption>
    </figure>
  );
}

function LazyStrip() {
  // The update works from the current count, so loads that end close together are not lost.
  const [loaded, setLoaded] = useState(0);
  return (
    <div>
      <h2>Fetched when they come into view</h2>
      <p className="about">
        <span id="fetched">{loaded}</span> of {all.length} so far
      </p>
      <ScrollView className="strip" tabIndex={0} aria-label="Goods">
        {all.map(({ id, name, picture }) => (
          <Picture
            key={id}
            lazyload
            source={{ uri: picture }}
            alt={name}
            style={{ width: size(200), height: size(200) }}
            onLoad={() => setLoaded((count) => count + 1)}
          />
        ))}
      </ScrollView>
    </div>
  );
}
