/*
 * Holds the fixed styles of the drawer, its grab bar and the head behind it, plus a helper that
 * gives a hex colour an opacity. Sizes that depend on the screen or the page's settings are laid
 * over these where the elements are rendered.
 */
import { blockTransition, grabBar } from "../block-containers";

const scrolling = { overflow: "auto", WebkitOverflowScrolling: "touch" };

export const styles = {
  drawerContainer: {
    position: "fixed",
    left: 0,
    // However high it may be, it ends with the screen, and its content scrolls within.
    bottom: 0,
    zIndex: 102,
    width: "750rpx",
    height: "auto",
    minHeight: "334rpx",
    overflow: "auto",
    borderTopLeftRadius: "40rpx",
    borderTopRightRadius: "40rpx",
    boxShadow: "0 -20px 30px 0 rgba(34,34,34,0.18)",
    ...blockTransition,
  },
  drawerContainerStickyBar: { position: "absolute", left: 0, top: 0 },
  drawerContainerInner: {
    ...scrolling,
    width: "750rpx",
    height: "auto",
    minHeight: "334rpx",
    maxHeight: "100%",
  },
  drawerHeaderContainer: {
    ...scrolling,
    position: "relative",
    width: "750rpx",
    height: "auto",
    maxHeight: "100vh",
  },
  drawerContainerPlaceHolder: { position: "relative", width: "750rpx" },
  drawerContainerIndicatorWrapper: { position: "relative", zIndex: 2, width: "750rpx", height: "42rpx" },
  drawerContainerIndicator: {
    position: "absolute",
    top: 0,
    left: "50%",
    marginLeft: "-64rpx",
    width: "128rpx",
    height: "42rpx",
  },
  drawerContainerIndicatorIcon: { position: "relative", margin: "14rpx auto 0", ...grabBar },
};

/** "#rgb" or "#rrggbb" with an opacity; any other colour stays as it is. */
export function toRgba(color: string, alpha = 1) {
  // Four or eight digits don't match either, so such colours come back unchanged and `alpha` has
  // no effect on them.
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(color)?.[1];
  if (!digits) return color;
  // Three digits are doubled first: "#f80" becomes "ff8800", then 255, 136, 0, and with an alpha
  // of 0 the result is "rgba(255, 136, 0, 0)".
  const pairs = (digits.length === 3 ? digits.replace(/./g, "$&$&") : digits).match(/../g) ?? [];
  return `rgba(${[...pairs.map((pair) => Number.parseInt(pair, 16)), alpha].join(", ")})`;
}
