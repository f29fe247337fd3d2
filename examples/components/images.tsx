/*
 * Shows how `Picture` behaves in three settings: at several widths, as a background behind text,
 * and lazily inside a scrolling strip. The first and the last listen for load events and write
 * what they learn beside the images, so the effect can be read off the page.
 */
import { h, useState } from "../../src/platform/components";
import { ScrollView } from "../../src/platform/components/scrolling";
import { Picture } from "../../src/render/components/picture";
import { flatMap } from "../../src/shared/values/arrays";
import { size } from "./device";
import { goods, scene } from "./goods";

/**
 * All 22 goods in one list, shelf after shelf, which is also the total that the strip counts
 * towards.
 */
const all = flatMap(goods, ({ items }) => items);

export function Images() {
  return (
    <section className="images">
      <h2>Images</h2>
      <p className="about">Each is requested in the width that its place needs.</p>
      <div className="sizes">
        {[80, 220, 290].map((width) => (
          <SizedImage key={width} width={width} />
        ))}
      </div>
      <Picture
        className="behind"
        source={{ uri: scene("winter-lake") }}
        resizeMode="cover"
        style={{ height: size(320) }}
      >
        <p>A box with an image behind it</p>
      </Picture>
      <LazyStrip />
    </section>
  );
}

function SizedImage({ width }: { width: number }) {
  const [requested, setRequested] = useState("");
  // Reads the width out of the address that was really loaded: one with `_200x200` in it gives
  // `200`. With no such part the caption says that the image came in its own width. Until the load
  // event the state is empty and the caption shows the size alone.
  const read = ({ currentTarget }: Event) =>
    setRequested(/_(\d+)x/.exec((currentTarget as HTMLImageElement).src)?.[1] ?? "its own");
  return (
    <figure>
      <Picture
        source={{ uri: goods[0]!.items[0]!.image }}
        alt="Oranges"
        style={{ width: size(width) }}
        width={400}
        height={400}
        onLoad={read}
      />
      <figcaption>
        {size(width)}
        <br />
        {requested && `gets ${requested} px`}
      </figcaption>
    </figure>
  );
}

function LazyStrip() {
  // Counts load events and not requests, so an image that fails is left out. The setter gets a
  // function because several images may finish before the next render, and each must add to the
  // latest count.
  const [loaded, setLoaded] = useState(0);
  return (
    <div>
      <h2>Fetched when they come into view</h2>
      <p className="about">
        <span id="fetched">{loaded}</span> of {all.length} so far
      </p>
      <ScrollView className="strip" tabIndex={0} aria-label="Goods">
        {all.map(({ id, name, image }) => (
          <Picture
            key={id}
            lazyload
            source={{ uri: image }}
            alt={name}
            style={{ width: size(200), height: size(200) }}
            onLoad={() => setLoaded((count) => count + 1)}
          />
        ))}
      </ScrollView>
    </div>
  );
}
