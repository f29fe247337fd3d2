/*
 * Renders one category's panel: an optional title above a row of search links, an album link,
 * items and brands. The three lists lose their gaps first, and if one of them is then empty the
 * whole panel is left out, title included. One theme colour, which may be missing, tints the row's
 * border, some of the words, the album's band and the brand heading.
 */
import type { Flag } from "../../../pagedata/api";
import { h } from "../../../platform/components";
import { Picture } from "../../../render/components/picture";
import { TrackerLink } from "../../../render/components/tracker-link";
import { globalMallSearchHost } from "../../../shared/settings/channel-modules";
import { mallSearchHost } from "../../../shared/settings/mall";
import { isTrue } from "../../../shared/values/flags";
import { type Brand, BrandSlider } from "./brand-slider";
import { CategoryItemGrid, type Item } from "./category-items";
import { arrayOf, singleRow, sizePx } from "./parts";
import "./category-panel.css";

interface HotWord {
  query?: string;
  /** On the first word: all are searched for in the mall's own shop. */
  isZhiying?: unknown;
}

interface Config {
  hideTitle?: Flag;
  /** Replaces `title` and `subtitle`. */
  titleImg?: string;
  title?: string;
  subtitle?: string;
  // The album.
  bannerUrl?: string;
  bannerImg?: string;
  bannerTitle?: string;
  brandTitle?: string;
}

export interface CategoryPanelData {
  $theme?: { contentColor?: string };
  config?: Config;
  hotList?: HotWord[];
  itemList?: Item[];
  brandList?: Brand[];
}

/** One category in four columns: hot words, an album, five items, brands. */
export default function CategoryPanel({ data = {} }: { data?: CategoryPanelData }) {
  const config = data.config ?? {};
  const color = data.$theme?.contentColor;
  const words = arrayOf(data.hotList);
  const items = arrayOf(data.itemList);
  const brands = arrayOf(data.brandList);
  // An entry without fields still counts. Seven brands also pass, though the slider makes no page
  // of them and shows just its heading.
  if (!words.length || !items.length || !brands.length) return null;
  return (
    <section className="mosaiko-hk-cat-panel-pc">
      {!isTrue(config.hideTitle) && <PanelTitle {...config} />}
      <div className="panel-row" style={{ borderTop: color && `1px solid ${color}` }}>
        <HotSearchList words={words} color={color} />
        <CategoryAlbum config={config} color={color} />
        <CategoryItemGrid items={items} />
        <BrandSlider key={JSON.stringify(brands)} brands={brands} title={config.brandTitle} color={color} />
      </div>
    </section>
  );
}
CategoryPanel.getModuleRows = singleRow;

/**
 * With an image, the title serves as its alternative text and the subtitle isn't shown.
 */
function PanelTitle({ titleImg, title, subtitle }: Config) {
  return (
    <h2>
      {titleImg ? <Picture source={{ uri: titleImg }} style={{ height: "26px" }} alt={title ?? ""} /> : title}
      {!titleImg && <small>{subtitle}</small>}
    </h2>
  );
}

// Words go into the URL as the data gives them: some come encoded.
const searchOptions = "code=gbk&search_type=0&area=b2c&_input_charset=utf-8&abtest=null";
/**
 * A word given as `%B2%E8` must stay as it is; encoding it again would turn it into `%25B2%25E8`.
 * The default keeps a missing word from becoming the text "undefined".
 */
const ownShopSearch = (word = "") =>
  `//${mallSearchHost}/search_product.htm?q=${word}&lmrhwzy=1&type=p&${searchOptions}`;
const importSearch = (word = "") =>
  `//${globalMallSearchHost}/search_product.htm?auction_tag=13186&${searchOptions}&q=${word}`;

/**
 * Positions 0, 5, 10 and so on leave no remainder and take the theme's colour; the words between
 * keep the style sheet's.
 */
const wordsPerHighlight = 5;

function HotSearchList({ words, color }: { words: HotWord[]; color?: string }) {
  // The first word chooses the search for the whole list. It takes the boolean `true`; the string
  // "true" leads to the import search.
  const searchUrl = words[0]?.isZhiying === true ? ownShopSearch : importSearch;
  return (
    <div className="hot-words">
      <h3>最热HOT</h3>
      {words.map(({ query }, position) => (
        <TrackerLink
          key={position}
          href={searchUrl(query)}
          style={{ color: position % wordsPerHighlight ? "" : color }}
        >
          {query}
        </TrackerLink>
      ))}
    </div>
  );
}

function CategoryAlbum({ config, color }: { config: Config; color?: string }) {
  return (
    <TrackerLink className="album" href={config.bannerUrl}>
      <Picture source={{ uri: config.bannerImg }} style={sizePx(192, 474)} resizeMode="cover" alt="" />
      <span className="album-band" style={{ background: color }}>
        <strong>{config.bannerTitle}</strong>
        {"查看更多>"}
      </span>
    </TrackerLink>
  );
}
