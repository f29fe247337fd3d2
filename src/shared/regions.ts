import { hasOwn } from "./values/objects";

/** A delivery region of the cross-border mall. */
export interface Region {
  country_id: string;
  /** The area code that requests carry. */
  countryCode: number;
  /** What the cookie service takes: id, language, currency and numeric code. */
  cookie: string;
  countryName: string;
}

/** Where the mall is at home; requests name only other regions. */
export const homeRegionId = "CN";
export const homeCountryCode = 1;

/** The delivery area of a visitor at home whose city is unknown. */
export const defaultCityCode = "110100";

function region(id: string, countryCode: number, locale: string, countryName: string): Region {
  return { country_id: id, countryCode, cookie: `${id}_${locale}`, countryName };
}

export const regionMap = /* @__PURE__ */ (() => ({
  CN: region("CN", homeCountryCode, "zh-CN_CNY_156", "中国大陆"),
  HK: region("HK", 810000, "zh-TW_HKD_344", "香港"),
  TW: region("TW", 710000, "zh-TW_TWD_158", "台湾"),
  MO: region("MO", 820000, "zh-TW_MOP_446", "澳门"),
  MY: region("MY", 125, "zh-CN_MYR_458", "马来西亚"),
  SG: region("SG", 190, "zh-CN_SGD_702", "新加坡"),
  // "KER" is how the cookie service spells the won.
  KR: region("KR", 198, "zh-CN_KER_410", "韩国"),
  AU: region("AU", 16, "zh-CN_AUD_36", "澳大利亚"),
  NZ: region("NZ", 150, "zh-CN_NZD_554", "新西兰"),
  CA: region("CA", 37, "zh-CN_CAD_124", "加拿大"),
  US: region("US", 228, "zh-CN_USD_840", "美国"),
  JP: region("JP", 104, "zh-CN_JPY_392", "日本"),
  GLOBAL: region("GLOBAL", 999999, "zh-CN_USD_999", "全球"),
}))();

const isListed = (id: string): id is keyof typeof regionMap => hasOwn(regionMap, id);

/** The region of that id, if it is in the table. */
export const findRegion = (id: string) => (isListed(id) ? regionMap[id] : undefined);

/** The region's id in a value of the cookie `hng`, such as "CN|zh-CN|CNY|156". Throws if it can't be decoded. */
export const regionIdIn = (hng: string) => decodeURIComponent(hng).replace(/\|.*/, "");
