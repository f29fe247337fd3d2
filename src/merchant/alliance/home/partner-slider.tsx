/*
 * Shows a row of partner logos that arrow buttons and swipes move by one logo. Both go through
 * `play`, which keeps the index in range, and the index becomes a sideways shift of the row.
 */
import { h, useMemo, useState, View } from "../../../platform/components";
import { image } from "../site-data";
import { swipeHandlers } from "./swipe";

const partnerList = Array.from({ length: 13 }, (_, index) => image(`partner-${index + 1}`));
const visibleCount = 5;
/**
 * 13 logos with 5 in view give 8, where the last five fill the window. The shift is then -160%, at
 * 20% a logo.
 */
const lastIndex = partnerList.length - visibleCount;

export function PartnerSlider() {
  const [currentIndex, setCurrentIndex] = useState(0);
  // Works from the index it is handed, not the one of this render, because the swipe handlers keep
  // the first `play` for good.
  const play = (step: number) => setCurrentIndex((index) => Math.max(0, Math.min(index + step, lastIndex)));
  // The handlers remember where a touch began. Made anew in a render between start and end, they
  // would have lost it.
  const swipe = useMemo(() => swipeHandlers(play), []);
  return (
    <div className="alliance-partner-slider">
      <button type="button" onClick={() => play(-1)}>
        <img src={image("arrow-left")} alt="上一个" />
      </button>
      <div className="alliance-logo-window" {...swipe}>
        <View style={{ transform: `translateX(${(-100 * currentIndex) / visibleCount}%)` }}>
          {partnerList.map((logo) => (
            <img key={logo} src={logo} alt="" />
          ))}
        </View>
      </div>
      <button type="button" onClick={() => play(1)}>
        <img src={image("arrow-right")} alt="下一个" />
      </button>
    </div>
  );
}
