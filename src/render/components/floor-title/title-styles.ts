import type { StyleRecord } from "../../../platform/components";

/** The styles of a title's parts, before a theme changes them. */
export interface TitleStyles {
  bar: StyleRecord;
  heightWithSubTitle: StyleRecord;
  textBlock: StyleRecord;
  title: StyleRecord;
  subTitle: StyleRecord;
  icon: StyleRecord;
}

const centred = { display: "flex", alignItems: "center", justifyContent: "center" };
const textBlock = { ...centred, flexDirection: "column", boxSizing: "border-box" };
const white = { color: "#ffffff", textAlign: "center" };

export const phoneStyles: TitleStyles = {
  bar: { ...centred, width: 750, height: 62 },
  heightWithSubTitle: { height: 94 },
  textBlock: { ...textBlock, paddingLeft: 40, paddingRight: 40 },
  title: { ...white, fontSize: 36, lineHeight: "48rpx", fontWeight: "bold" },
  subTitle: { ...white, fontSize: 24, lineHeight: "32rpx" },
  icon: { width: 90, height: 36 },
};

export const pcStyles: TitleStyles = {
  bar: { ...centred, width: "990px", height: "108px" },
  heightWithSubTitle: { height: "132px" },
  textBlock: { ...textBlock, height: "93px", paddingLeft: "36px", paddingRight: "36px" },
  title: { ...white, fontSize: "45px", lineHeight: "63px", fontWeight: "bold" },
  subTitle: { ...white, fontSize: "26px", lineHeight: "40px" },
  icon: { width: "150px", height: "65px" },
};

/** The same for browsers without flexbox. */
export function withoutFlexbox(styles: TitleStyles): TitleStyles {
  const inline = { display: "inline-block" };
  return {
    ...styles,
    bar: { ...styles.bar, display: "block", textAlign: "center" },
    textBlock: { ...styles.textBlock, ...inline },
    icon: { ...styles.icon, ...inline },
  };
}
