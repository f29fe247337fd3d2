/*
 * Shows the banner slides in an automatic slider and scales the whole page to the window by
 * setting the root font size, on which every rem length depends. The scaling is tied to this
 * component's first mount, not to its having slides.
 */
import { h, useLayoutEffect, View } from "../../../platform/components";
import { Slider } from "../../../render/components/slider";
import { background } from "../../background";
import { type AllianceSiteData, image } from "../site-data";

type Props = Pick<AllianceSiteData, "banner">;

/**
 * At a window width of 1920 one rem is 100px, and at 960 it is 50px.
 */
const design = { widthPx: 1920, remPx: 100 };

function fitRootFontSize() {
  document.documentElement.style.fontSize = `${(innerWidth / design.widthPx) * design.remPx}px`;
}

export function BannerCarousel({ banner }: Props) {
  useLayoutEffect(() => {
    // Runs in a layout effect, before the first paint, so the page doesn't show at another scale
    // first.
    fitRootFontSize();
    // For the rest of the page's life. Adding the same listener on a later visit does nothing.
    addEventListener("resize", fitRootFontSize);
  }, []);
  // Must stay below the effect: hooks need the same order in each render, and the page needs its
  // font size without slides too.
  if (!banner.length) return null;
  return (
    <Slider
      className="alliance-banner"
      label="品质联盟"
      intervalMs={3000}
      transitionMs={1000}
      pausesUnderMouse
      movesAlone
    >
      {banner.map((slide, index) => (
        <Slide key={index} {...slide} />
      ))}
    </Slider>
  );
}

/**
 * An empty `url` becomes undefined, which leaves out `href`. An empty `href` would link to the
 * page itself.
 */
function Slide({ pic, text1, text2, url }: Props["banner"][number]) {
  return (
    <View className="alliance-slide" style={background(pic)}>
      <div>
        <strong>{text1}</strong>
        <p>{text2}</p>
        <a href={url || undefined} target="_blank" rel="noopener">
          <img src={image("banner-button")} alt="了解更多" />
        </a>
      </div>
    </View>
  );
}
