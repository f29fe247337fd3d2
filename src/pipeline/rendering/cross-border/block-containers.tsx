/*
 * Lays out a page as a fixed head block and a body that scrolls over it. The head's inner element
 * is taken out of the flow, and the outer one keeps its place with a measured height. Window
 * events connect this with the modules inside: they ask for a reset or a new measurement, and hear
 * when it is done. On the server, where nothing is measured, the overlap and clipping are left
 * out.
 */
import { type ComponentChildren, h, useLayoutEffect, useRef, View } from "../../../platform/components";
import { onServer } from "../../../shared/runtime";
import { useWindowEvents } from "./use-window-events";

declare global {
  interface WindowEventMap {
    // Modules of the head block say that it is about to change its height, and that it has.
    resetHeadBlockHeight: Event;
    updateHeadBlockHeight: Event;
    /**
     * Sent by `HeadContainer` itself after each measurement; the other two are received by it.
     */
    headBlockHeightChanged: Event;
  }
}

interface Props {
  color?: string;
  children?: ComponentChildren;
}

/**
 * Includes the height, so a change from one measured pixel height to another eases over 300 ms.
 */
export const blockTransition = {
  transitionProperty: "width,height,top,bottom,left,right,backgroundColor,opacity,transform",
  transitionTimingFunction: "ease",
  transitionDuration: "300ms",
  transitionDelay: "0ms",
};
/**
 * At 64rpx wide, the bar is centred in 750rpx by the indicator's left offset: (750 - 64) / 2 =
 * 343.
 */
export const grabBar = {
  height: "8rpx",
  width: "64rpx",
  borderRadius: "100rpx",
  backgroundColor: "rgba(0,0,0,0.1)",
};

const headMinHeight = "calc(0.88rem + env(safe-area-inset-top))";
/**
 * The body's corner radius of 24rpx returns as the head's negative margin and as the inner bottom
 * padding, which keeps the content clear of the overlap. Change the three together.
 */
const styles = {
  headContainer: {
    position: "relative",
    minHeight: headMinHeight,
    ...blockTransition,
    // The body's rounded corners overlap the head. The clip path cuts the fixed content as the page scrolls.
    marginBottom: onServer ? "0" : "-24rpx",
    clipPath: onServer ? "none" : "polygon(0 0, 100% 0, 100% 100%, 0 100%)",
  },
  headInnerContainer: {
    position: "relative",
    top: 0,
    left: 0,
    width: "750rpx",
    minHeight: headMinHeight,
    justifyContent: "center",
    alignItems: "center",
    fontSize: "60rpx",
    overflow: onServer ? "initial" : "hidden",
    paddingBottom: onServer ? "0" : "24rpx",
  },
  bodyContainer: {
    position: "relative",
    borderTopLeftRadius: "24rpx",
    borderTopRightRadius: "24rpx",
    minHeight: "100vh",
    paddingTop: "18rpx",
  },
  bodyContainerIndicator: { position: "absolute", top: "14rpx", left: "343rpx", zIndex: 2, ...grabBar },
};

/** The head block stands still while the body slides over it. */
export function HeadContainer({ color = "rgb(110,83,247)", children }: Props) {
  const outer = useRef<HTMLElement>(null);
  const inner = useRef<HTMLElement>(null);

  // Once fixed, the inner element no longer holds the outer one open, so its height is copied
  // over: 200 pixels inside give "200px" outside. The event comes last, so that listeners find the
  // new height in place.
  function fix() {
    if (!outer.current || !inner.current) return;
    outer.current.style.height = `${inner.current.offsetHeight}px`;
    inner.current.style.position = "fixed";
    window.dispatchEvent(new CustomEvent("headBlockHeightChanged"));
  }
  // Has no dependency list, so it measures after every render, before the browser paints. It sets
  // no state and so causes no further render itself.
  useLayoutEffect(fix);
  useWindowEvents({
    resize: fix,
    updateHeadBlockHeight: fix,
    // The inner element stays fixed, so "auto" leaves the outer one at its minimum height until
    // the next `fix`.
    resetHeadBlockHeight: () => outer.current?.style.setProperty("height", "auto"),
  });

  return (
    <View id="head-container" className="headContainer" ref={outer} style={styles.headContainer}>
      <View
        id="head-inner-container"
        className="headInnerContainer"
        ref={inner}
        style={{ ...styles.headInnerContainer, backgroundColor: color }}
      >
        {children}
      </View>
    </View>
  );
}

/**
 * Unlike the head, it has no default colour. Its relative position is also what the absolutely
 * placed indicator refers to.
 */
export function BodyContainer({ color, showIndicator, children }: Props & { showIndicator: boolean }) {
  return (
    <View
      id="body-container"
      className="bodyContainer"
      style={{ ...styles.bodyContainer, backgroundColor: color }}
    >
      {showIndicator && <View className="bodyContainerIndicator" style={styles.bodyContainerIndicator} />}
      {children}
    </View>
  );
}
