/*
 * Renders a row with a slider of banner images and a shop's box beside it. Gaps are dropped from
 * the slides first, and the number left decides the form: none gives no slider, one a plain slide,
 * more a looping swiper with arrows. The current index lives in the slider's state and is set from
 * the swiper's move event; arrows and dots just ask the swiper to move, and the state follows.
 */
import { Fragment, h, useRef, useState, View } from "../../../platform/components";
import { Picture } from "../../../render/components/picture";
import { Swiper, type SwiperHandle } from "../../../render/components/swiper";
import { TrackerLink } from "../../../render/components/tracker-link";
import { shopBoxLineImage } from "../../../shared/settings/channel-modules";
import { arrayOf, Dots, singleRow, sizePx } from "./parts";
import "./banner.css";

interface Slide {
  bannerImg?: string;
  bannerUrl?: string;
}

/**
 * The inherited image and URL are the picture in the box and the link around the whole of it.
 */
interface ShopInfo extends Slide {
  /** The logo; it replaces the two title lines. */
  brandImg?: string;
  custom_title?: string;
  custom_subtitle?: string;
  bannerTitle?: string;
  bannerDesc?: string;
}

export interface BannerData {
  bannerSlider?: Slide[];
  customInfo?: ShopInfo;
}

const swiperOptions = {
  loop: true,
  autoPlay: true,
  autoPlayInterval: 5000,
  transitionDuration: 500,
  threshold: 10,
};

/** A slider of large banners, and beside it a shop's box. The row's left end is the category column's. */
export default function Banner({ data = {} }: { data?: BannerData }) {
  // Filtering comes before the key below is made, so a gap that appears or goes doesn't remount
  // the slider.
  const slides = arrayOf(data.bannerSlider);
  return (
    <div className="mosaiko-hk-banner-pc-vyxa">
      {/* The swiper copies its first and last slide once, so other slides need a new one. */}
      <BannerSlider key={JSON.stringify(slides)} slides={slides} />
      <ShopInfoBox {...data.customInfo} />
    </div>
  );
}
Banner.getModuleRows = singleRow;

function BannerSlider({ slides }: { slides: Slide[] }) {
  const swiper = useRef<SwiperHandle>(null);
  const [current, setCurrent] = useState(0);
  // The hooks stay above this return, so that their number is the same with and without slides.
  if (!slides.length) return null;
  const pages = slides.map((slide, position) => (
    <BannerSlide key={position} data={slide} xindex={position} />
  ));
  // The arrows pass indexes beyond the ends: with three slides, left from 0 asks for -1 and right
  // from 2 asks for 3, and wrapping is left to the swiper. A single slide has no swiper, so the
  // ref is empty and its dot does nothing.
  const switchTo = (index: number) => swiper.current?.switchTo(index);
  return (
    <View className="mosaiko-hk-banner-pc-vyxa-slider" role="group" aria-label="焦点图">
      {slides.length === 1 ? (
        pages
      ) : (
        <Fragment>
          <Swiper
            ref={swiper}
            config={swiperOptions}
            onMoveStart={(move) => setCurrent(Number(move.currentIndex))}
          >
            {pages}
          </Swiper>
          <button
            type="button"
            className="arrow-left"
            aria-label="上一张"
            onClick={() => switchTo(current - 1)}
          />
          <button
            type="button"
            className="arrow-right"
            aria-label="下一张"
            onClick={() => switchTo(current + 1)}
          />
        </Fragment>
      )}
      <Dots count={slides.length} current={current} onSelect={switchTo} />
    </View>
  );
}

/**
 * `xindex` counts from 0 and the alternative text from 1, so slide 0 is read out as 焦点图1.
 */
function BannerSlide({ data, xindex }: { data: Slide; xindex: number }) {
  return (
    <TrackerLink href={data.bannerUrl}>
      <Picture
        source={{ uri: data.bannerImg }}
        style={sizePx(750, 420)}
        lazyload={false}
        alt={`焦点图${xindex + 1}`}
      />
    </TrackerLink>
  );
}

/**
 * Without `customInfo` no props arrive, and the box is still rendered with its fields empty.
 */
function ShopInfoBox(info: ShopInfo) {
  return (
    <TrackerLink className="shop-box" href={info.bannerUrl}>
      <div className="shop-box-head">
        {info.brandImg ? (
          <Picture source={{ uri: info.brandImg }} style={sizePx(180, 90)} resizeMode="contain" alt="" />
        ) : (
          <Fragment>
            <strong>{info.custom_title}</strong>
            <span>{info.custom_subtitle}</span>
            <Picture source={{ uri: shopBoxLineImage }} style={sizePx(38, 11)} alt="" />
          </Fragment>
        )}
      </div>
      <Picture source={{ uri: info.bannerImg }} style={sizePx(200, 200)} alt="" />
      <span className="shop-box-title">{info.bannerTitle}</span>
      <span className="shop-box-text">{info.bannerDesc}</span>
    </TrackerLink>
  );
}
