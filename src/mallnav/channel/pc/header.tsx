// The "all categories" button and its column of five flyouts. Open and closed are only the class `hover`; all of
// the look is the channel's style sheet's.
import type { Flag } from "../../../pagedata/api";
import { h, useLayoutEffect } from "../../../platform/components";
import { focusHasLeft } from "../../../shared/focus-has-left";
import { isTrue } from "../../../shared/values/flags";
import { addHover, arrayOf, iconCharacter, removeHover, singleRow } from "./parts";

interface NavLink {
  href?: string;
  title?: string;
  color?: string;
}

interface Category {
  title?: string;
  /**
   * An image URL, unlike a block's `icon`, which is a character reference for the icon font.
   */
  icon?: string;
  /** Quick links; without any, the category isn't shown. */
  navKey?: NavLink[];
}

interface NavBlock {
  icon?: string;
  title?: string;
  secondNav?: NavLink[];
}

/**
 * The order counts: it places the entries and numbers their classes from 1. Each `key` is also the
 * name of the category's data, and with `_nav` added that of its flyout's blocks. The length is
 * the number of entries the column's height is reckoned for.
 */
const entries = [
  { key: "makeups", dlClass: "lmr-red", defaultTitle: "美妆个护", spmc: "2014120102", iconClass: "icon-mei" },
  {
    key: "foods",
    dlClass: "lmr-green",
    defaultTitle: "食品保健",
    spmc: "2014120103",
    iconClass: "icon-food",
  },
  { key: "babys", dlClass: "lmr-pink", defaultTitle: "母婴用品", spmc: "2014120101", iconClass: "icon-baby" },
  {
    key: "clothes",
    dlClass: "lmr-purple",
    defaultTitle: "服饰鞋包",
    spmc: "2014120104",
    iconClass: "icon-cloth",
  },
  {
    key: "dLife",
    dlClass: "lmr-blue",
    defaultTitle: "生活/数码",
    spmc: "2014120105",
    iconClass: "icon-life",
  },
] as const;

type Entry = (typeof entries)[number];

/**
 * From the key `foods` come the optional fields `foods` and `foods_nav`.
 */
export type HeaderData = { [Key in Entry["key"]]?: Category } & {
  [Key in `${Entry["key"]}_nav`]?: NavBlock[];
} & {
  /** `notNeedNavTitle` pins the column open and drops the button. */
  config?: { notNeedNavTitle?: Flag; themeId?: string };
};

const maxQuickLinks = 3;

// "catagory" is how the style sheets spell it.
const entryElements = () => Array.from(document.querySelectorAll<HTMLElement>(".J_catagory_item"));

export default function Header({ data = {} }: { data?: HeaderData }) {
  const isPinned = isTrue(data.config?.notNeedNavTitle);
  // The whole address is searched, so the path is also found within a query or a hash.
  const isOwnShop = location.href.includes("/jinkou/act/zhiyingdezuvad");
  // The own shop's theme wins over a configured one, and an empty `themeId` falls back to `hk`
  // just as a missing one does.
  const theme = isOwnShop ? "zhiying" : data.config?.themeId || "hk";

  // A pinned column can be measured as soon as it is mounted. A closed one has no height yet, so
  // this call changes nothing and `openColumn` tries again.
  useLayoutEffect(() => {
    equaliseHeights();
    // The page's own links make room for the column.
    document.querySelector(".left-links")?.setAttribute("style", "margin-left:200px");
  }, []);

  return (
    <div className="mosaiko-hk-nav-pc" data-config="{}">
      <div className={`lmr-hk-wrap ${theme}`}>
        <div className="lmr-hk-nav J_hkNav">
          {!isPinned && (
            <button
              type="button"
              className="J_hk_cat_btn lmr-hk-cat-btn"
              onMouseEnter={openColumn}
              onClick={openColumn}
            >
              <span className="text">全部商品分类</span>
              <i className="mui-hk-iconfont" aria-hidden="true">
                {"\uE63F"}
              </i>
            </button>
          )}
          <nav
            className={`J_hk_cat lmr-hk-category${isPinned ? " hover" : ""}`}
            style={isPinned ? undefined : { display: "none" }}
            aria-label="商品分类"
            onMouseLeave={isPinned ? undefined : removeHover}
          >
            {entries.map(({ key, ...entry }, position) => (
              <CategoryFlyoutPanel
                key={key}
                {...entry}
                index={position + 1}
                category={data[key]}
                categoryNav={data[`${key}_nav`]}
              />
            ))}
          </nav>
        </div>
      </div>
    </div>
  );
}
Header.getModuleRows = singleRow;

/**
 * The inline `display: none` stays in place, so the style sheet's rule for `hover` has to override
 * it with `!important`. A pinned column lacks that inline style and is left alone.
 */
function openColumn() {
  const column = document.querySelector<HTMLElement>(".J_hk_cat");
  if (column?.style.display === "none") column.classList.add("hover");
  // This has to follow the class: before it, the entries are hidden and measure 0.
  equaliseHeights();
}

/** Stretches fewer than five entries to the height of five, once they can be measured. */
function equaliseHeights() {
  const items = entryElements();
  const [first] = items;
  // Stops when there is no entry, when the first is hidden, when it already has an inline height,
  // or when all five are there. The check for a height matters because every pointer entry calls
  // this again and would stretch the entries further.
  if (!first?.offsetHeight || first.style.height || items.length === entries.length) return;
  // Four entries of 80 pixels become 80 * 5 / 4 = 100 pixels each, which fills the 400 of five.
  const height = `${(first.offsetHeight * entries.length) / items.length}px`;
  for (const item of items) item.style.height = height;
}

/**
 * The column itself isn't among these elements, so it stays open when a flyout's close button is
 * used.
 */
function closeFlyouts() {
  for (const item of entryElements()) item.classList.remove("hover");
}

interface PanelProps extends Omit<Entry, "key"> {
  /**
   * Counted over all five entries, so one that isn't shown leaves a hole: without `foods`, `babys`
   * still has 3.
   */
  index: number;
  category?: Category;
  categoryNav?: NavBlock[];
}

/**
 * The pointer opens and closes the flyout by the class `hover`. For the keyboard, the key-up of
 * Tab arrives at the element that has just got the focus and bubbles up to the entry, which opens
 * it; a focus-out closes it when `focusHasLeft` says so.
 */
function CategoryFlyoutPanel({
  category,
  categoryNav,
  index,
  dlClass,
  defaultTitle,
  spmc,
  iconClass,
}: PanelProps) {
  // Gaps go before the cut, so a gap followed by four links still gives three.
  const quickLinks = arrayOf(category?.navKey).slice(0, maxQuickLinks);
  const blocks = arrayOf(categoryNav);
  if (!quickLinks.length) return null;
  return (
    <dl
      className={`J_catagory_item lmr-catagory-index-${index} ${dlClass}`}
      data-spm={spmc}
      onMouseEnter={addHover}
      onMouseLeave={removeHover}
      onKeyUp={(event) => event.key === "Tab" && addHover(event)}
      onFocusOut={(event) => focusHasLeft(event.currentTarget, event.relatedTarget) && removeHover(event)}
    >
      <dt>
        <h2>
          <i className={iconClass}>{category?.icon && <img src={category.icon} alt="" />}</i>
          {category?.title || defaultTitle}
        </h2>
        {quickLinks.map(({ href, title }, position) => (
          <a key={position} className={`cat-${position}`} href={href}>
            {title}
          </a>
        ))}
      </dt>
      {blocks.length > 0 && (
        <dd className="double">
          <button
            type="button"
            className="J_category_close btn-close lmr-iconfont"
            aria-label="关闭"
            onClick={closeFlyouts}
          >
            X
          </button>
          {blocks.map((block, position) => (
            <FlyoutBlock key={position} {...block} />
          ))}
        </dd>
      )}
      <dd className="lmr-underline" />
    </dl>
  );
}

/**
 * The link's `title` is renamed to `text` because the block has a `title` of its own.
 */
function FlyoutBlock({ icon, title, secondNav }: NavBlock) {
  return (
    <div className="lmr-category-block">
      <div className="lmr-category-title">
        <i className="lmr-iconfont" aria-hidden="true">
          {iconCharacter(icon)}
        </i>
        <h3>{title}</h3>
      </div>
      <hr />
      {arrayOf(secondNav).map(({ href, color, title: text }, position) => (
        <a key={position} href={href} style={{ color }}>
          {text}
        </a>
      ))}
    </div>
  );
}
