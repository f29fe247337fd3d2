/*
 * Draws a looping carousel of linked pictures with a counter such as 2/5. `Banner` hands the
 * slides to `Slider`, which keeps the current index as state and updates it when the swiper
 * reports a move.
 */
import { h, useState } from "../../src/platform/components";
import type { ComponentModuleProps } from "../../src/render/api";
import { Swiper } from "../../src/render/components/swiper";
import { TrackedLink } from "../channel-marketplace/parts";
import "./banner.css";

export interface Slide {
  /** 750 by 420. */
  image: string;
  title: string;
  /**
   * Also the slide's key in the list, so no two slides may share a link.
   */
  link: string;
}

const swiperOptions = { loop: true, autoPlay: true, autoPlayInterval: 4000, threshold: 30 };

/**
 * The key is the serialised list: equal slides keep the slider and its index, and a changed text
 * or order mounts a new one that starts at 0.
 */
export default function Banner({ data: { slides } }: ComponentModuleProps<{ slides: Slide[] }>) {
  // The swiper reads its pages once; the fresh first screen may bring others than the stored one.
  return <Slider key={JSON.stringify(slides)} slides={slides} />;
}
// A missing or empty list gives no row. Otherwise the whole data is one row, however many slides
// it holds.
Banner.getModuleRows = (data: { slides?: Slide[] }) => (data.slides?.length ? [data] : []);
Banner.getModuleRowHeight = () => 420;

function Slider({ slides }: { slides: Slide[] }) {
  const [current, setCurrent] = useState(0);
  return (
    <div className="import-banner">
      <h2>精选推荐</h2>
      <Swiper config={swiperOptions} onMoveStart={(move) => setCurrent(move.currentIndex)}>
        {slides.map(({ image, title, link }, index) => (
          <TrackedLink
            key={link}
            className="slide"
            href={link}
            module="banner"
            id={title}
            position={index + 1}
            tracksExposure
          >
            <img src={image} width={750} height={420} alt={title} fetchpriority={index ? "low" : "high"} />
          </TrackedLink>
        ))}
      </Swiper>
      <span className="import-banner-count">
        {current + 1}/{slides.length}
      </span>
    </div>
  );
}
