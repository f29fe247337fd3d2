import { type ComponentChildren, Fragment, h, useRef, View } from "../../../../platform/components";
import { fireWindowEvent } from "../../../../platform/window-events";
import type { LayoutProps } from "../page-tree";
import { collapsedHeight, Drawer } from "./drawer";
import { styles } from "./styles";
import { noPoint, pointOf, swipeBetween } from "./swipe";

const endTolerancePx = 5;

/** The head fills the screen; the rest of the page lies over it in a drawer. */
export function DrawerLayout({
  background,
  header,
  headBlock,
  body,
  below,
  settings,
  colors,
  store,
}: LayoutProps) {
  const height = settings.drawerDefaultHeight;
  // It outlives the drawer, which is gone for as long as a folding phone is unfolded.
  const state = store.get("blockStatus.drawer") ?? {
    isExpanded: settings.defaultExpandDrawer,
    forceExpanded: false,
    isHidden: false,
  };
  store.set("blockStatus.drawer", state);
  return (
    <Fragment>
      <View id="recyclerview" style={{ background: colors.page }}>
        {background}
        <DrawerHead color={colors.head} coveredHeight={collapsedHeight(height)}>
          {header}
          {headBlock}
          <View
            className="drawerContainerPlaceHolder"
            style={{ ...styles.drawerContainerPlaceHolder, height }}
          />
        </DrawerHead>
      </View>
      <Drawer
        bgColor={colors.body}
        style={settings.drawerStyle}
        showIndicator={settings.showIndicator}
        defaultHeight={height}
        state={state}
        onExpandedChange={(isExpanded) => store.set("blockStatus.drawerIsExpanded", isExpanded)}
      >
        {body}
        {below}
      </Drawer>
    </Fragment>
  );
}

interface HeadProps {
  color?: string;
  /** By the collapsed drawer. */
  coveredHeight: string;
  children?: ComponentChildren;
}

/** A tap on the head closes the drawer; a swipe on past its end opens it. */
function DrawerHead({ color, coveredHeight, children }: HeadProps) {
  const touch = useRef({ scrollToEnd: false, start: noPoint }).current;

  function onScroll({
    currentTarget: { scrollTop, scrollHeight, clientHeight },
  }: {
    currentTarget: Element;
  }) {
    // In Safari it is higher than what the browser's bars leave of the window.
    const seenPx = scrollTop + Math.max(innerHeight, clientHeight);
    touch.scrollToEnd = seenPx >= scrollHeight - endTolerancePx;
  }

  function onTouchEnd(event: TouchEvent) {
    const swipe = swipeBetween(touch.start, pointOf(event));
    if (!swipe?.isVertical || !swipe.isUpward || !touch.scrollToEnd) return;
    console.log("reach end");
    fireWindowEvent("toggleDrawerByInner", { isExpanded: true });
  }

  const closeDrawer = () => fireWindowEvent("toggleDrawerByInner", { isExpanded: false });

  return (
    <View
      id="drawer-header-container"
      className="drawerHeaderContainer"
      style={{ ...styles.drawerHeaderContainer, backgroundColor: color, scrollPaddingBottom: coveredHeight }}
      onScroll={onScroll}
      onClick={closeDrawer}
      // What the focus has come to lies under an open drawer.
      onKeyUp={({ key }: KeyboardEvent) => key === "Tab" && closeDrawer()}
      onTouchStart={(event: TouchEvent) => (touch.start = pointOf(event))}
      onTouchEnd={onTouchEnd}
    >
      {children}
    </View>
  );
}
