// What the page-data service gives to the modules of the campaign page; other pages show goods of the same form. A
// module's component finds it in `data`, its list cut into rows where the module class asks for that.

/** Full name of each module to its data. */
export interface ModuleDataTypes {
  /** The festival's image, first thing on the page. */
  "@orvq/pmod-hero-picture": { hero: Hero };
  /** One line of news at a time. */
  "@orvq/pmod-notice": { items: Notice[] };
  /** Coupons beside each other, more than fit the screen. */
  "@orvq/pmod-coupon-strip": { items: Coupon[] };
  /** Two rows of five round images. */
  "@orvq/pmod-category-links": { items: Category[] };
  /** "Ends in 02:13:45". */
  "@orvq/pmod-countdown-text": { countdown: Countdown };
  /** Goods in two columns. */
  "@orvq/pmod-goods-pairs": { items: Goods[] };
  /** Goods below each other, one a row: a long list. */
  "@orvq/pmod-goods-list": { items: Goods[] };
  /** Best sellers, first place first. */
  "@orvq/pmod-top-sellers": { items: RankedGoods[] };
  /** Shops that take part. */
  "@orvq/pmod-brand-wall": { items: Brand[] };
  /** Where something comes from: image, a few sentences, up to three goods. */
  "@orvq/pmod-origin-story": { story: Story; items: Goods[] };
  /** More goods for this visitor, in two columns, screen after screen. */
  "@orvq/pmod-goods-feed": { items: Goods[] };
  /** The last thing on the page: rules of the festival. */
  "@orvq/pmod-festival-rules": { rules: Rules };
}

/** Reserved members of every module's data. */
export interface CommonData {
  /** Set when the module's data is missing: the module then shows nothing. */
  _hiddenData?: true;
}

/** Images are drawings that scale; the size gives the shape. */
export interface SizedImage {
  src: string;
  width: number;
  height: number;
}

interface Hero {
  /** Without text: title and subtitle go over its quiet upper left part. Wide pages show what lies beside its frame. */
  image: SizedImage;
  title: string;
  subtitle: string;
  link?: string;
}

interface Notice {
  text: string;
  link?: string;
}

export interface Coupon {
  couponId: string;
  /** Yuan. */
  amount: number;
  /** "满199元可用" */
  condition: string;
  /** "生鲜水果专享" */
  scope: string;
  link: string;
}

interface Category {
  name: string;
  /** Square. */
  image: string;
  link: string;
}

interface Countdown {
  /** "距本场结束" */
  text: string;
  /** Milliseconds, to compare with the page's `sysInfo.serverTime`. */
  endsAt: number;
  /** Shown once the time is up. */
  afterwards: string;
}

export interface Goods {
  itemId: string;
  title: string;
  /** A short line on weight, taste or origin. */
  detail: string;
  /** Square, on a light background of its own. */
  image: string;
  /** Yuan, as it is shown: "39.9". */
  price: string;
  /** The regular price, where it is higher. */
  listPrice?: string;
  /** At most two, a few characters each: "满99减20", "包邮". */
  labels: string[];
  /** "已售2万+" */
  sold: string;
  link: string;
}

interface RankedGoods extends Goods {
  /** Why it is there: "连续7天热销第1名" */
  reason: string;
}

interface Brand {
  name: string;
  /** "低至5折" */
  offer: string;
  /** The brand's logo, square. */
  image: string;
  link: string;
}

interface Story {
  title: string;
  text: string;
  image: SizedImage;
}

interface Rules {
  title: string;
  lines: string[];
}
