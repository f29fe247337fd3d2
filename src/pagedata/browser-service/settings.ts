/** Defaults for all pages. A page changes the amounts and the raw output in `pageInfo.jumbrelConfig`. */
export const settings = {
  MAX_ONE_SCREEN_MODULE_AMOUNT: 10,
  MAX_FIRST_SCREEN_DYNAMIC_MODULE_AMOUNT: 2,
  MAX_FOLLOWING_SCREEN_DYNAMIC_MODULE_AMOUNT: 5,
  SECTION_SUFFIX_MAP: { native: "-phone", phone: "-phone", pc: "-pc", default: "-phone" },
  /** A tag is replaced by its slot's whole response, and not only by the list in it. */
  OUTPUT_RAW_DATA: false,
};
