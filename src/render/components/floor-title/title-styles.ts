import type { StyleRecord } from "../../../platform/components";
import { globalScope } from "../../../shared/runtime";

/** The styles of a title's parts, before a theme changes them. */
export interface TitleStyles {
  bar: StyleRecord;
  textBlock: StyleRecord;
  title: StyleRecord;
  subTitle?: StyleRecord;
  icon?: StyleRecord;
  /** Makes room for a subtitle; no theme changes it. */
  withSubTitle?: Partial<Record<"bar" | "title" | "icon", StyleRecord>>;
}

export const centred = { display: "flex", alignItems: "center", justifyContent: "center" };
export const textBlock = {
  display: "flex",
  flexDirection: "column",
  justifyContent: "center",
  boxSizing: "border-box",
};
export const whiteText = { color: "#ffffff", textAlign: "center" };

/** One level below the page's own title. */
export const heading = { role: "heading", "aria-level": 2 } as const;

export const lacksFlexbox = () => "ActiveXObject" in globalScope;

/** The styles as this browser can lay them out. */
export function forThisBrowser(styles: TitleStyles): TitleStyles {
  if (!lacksFlexbox()) return styles;
  const inline = { display: "inline-block" };
  return {
    ...styles,
    bar: { ...styles.bar, display: "block", textAlign: "center" },
    textBlock: { ...styles.textBlock, ...inline },
    icon: { ...styles.icon, ...inline },
  };
}
