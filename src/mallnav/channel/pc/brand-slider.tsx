/*
 * Cuts a list of brands into pages of eight and shows them under a heading. Two or more pages go
 * into a looping swiper without autoplay, whose change event sets the index that the dots mark. A
 * single page is rendered plainly; the ref then stays empty and its dot does nothing.
 */
import { h, useRef, useState } from "../../../platform/components";
import { Picture } from "../../../render/components/picture";
import { Swiper, type SwiperHandle } from "../../../render/components/swiper";
import { TrackerLink } from "../../../render/components/tracker-link";
import { Dots, sizePx } from "./parts";

export interface Brand {
  brandUrl?: string;
  brandImg?: string;
  brandDesc?: string;
}

const brandsPerPage = 8;
const swiperOptions = { loop: true, autoPlay: false, transitionDuration: 500, threshold: 10 };

/** Whole pages of brands; those that don't fill a page are left out. */
export function BrandSlider({ brands, title, color }: { brands: Brand[]; title?: string; color?: string }) {
  const swiper = useRef<SwiperHandle>(null);
  // New brands don't reset the index; the category panel gives the slider a key made from them, so
  // it starts afresh.
  const [current, setCurrent] = useState(0);
  // 15 brands make one page and the last 7 are dropped; 7 brands make none, which leaves the
  // heading alone.
  const pages = Array.from({ length: Math.floor(brands.length / brandsPerPage) }, (_, page) => (
    <div key={page} className="brand-page">
      {brands.slice(page * brandsPerPage, (page + 1) * brandsPerPage).map((brand, position) => (
        <BrandCell key={position} data={brand} />
      ))}
    </div>
  ));
  return (
    <div className="brands">
      <h3>
        <u style={{ color }}>BRAND</u>
        {title}
      </h3>
      {pages.length > 1 ? (
        <Swiper
          ref={swiper}
          config={swiperOptions}
          onChange={(move) => setCurrent(Number(move.currentIndex))}
        >
          {pages}
        </Swiper>
      ) : (
        pages
      )}
      <Dots count={pages.length} current={current} onSelect={(page) => swiper.current?.switchTo(page)} />
    </div>
  );
}

function BrandCell({ data }: { data: Brand }) {
  return (
    <TrackerLink className="brand" href={data.brandUrl}>
      <Picture source={{ uri: data.brandImg }} style={sizePx(90, 45)} resizeMode="contain" alt="" />
      <span>{data.brandDesc}</span>
    </TrackerLink>
  );
}
