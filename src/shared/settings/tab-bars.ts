/** The cross-border mall's home page on phones, to which the first tab of its bottom bar leads. */
export const importHomePageId = "1884113";
export const importHomePath = "/z/import/lmg-vyxa-home/lumeriaimportHomewupr-index";
