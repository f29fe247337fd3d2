import {
  type ComponentChildren,
  h,
  type StyleRecord,
  useLayoutEffect,
  View,
} from "../../../../platform/components";
import { callBridge } from "../../../../shared/apps/call-bridge";
import { onServer } from "../../../../shared/runtime";
import { styles, toRgba } from "./styles";
import { type DrawerState, toPx, useDrawer } from "./use-drawer";

interface Props {
  bgColor: string;
  style?: StyleRecord;
  showIndicator: boolean;
  /** Of the collapsed drawer, in design units. */
  defaultHeight: number;
  state: DrawerState;
  onExpandedChange(isExpanded: boolean): void;
  children?: ComponentChildren;
}

/** Until the header has been measured. */
const defaultRoom = { headerHeight: "1rem", maxHeight: "80vh" };
const grabBarHeight = 42;
/** Of the screen. On a phone that is held sideways, the default height may be more than there is. */
const maxCollapsedShare = 0.8;

/** In CSS, for who can't measure the screen. */
export const collapsedHeight = (defaultHeight: number) =>
  `min(${defaultHeight}rpx, ${100 * maxCollapsedShare}dvh)`;

/** A panel at the foot of the screen that opens up to the page's header. */
export function Drawer({
  bgColor,
  style,
  showIndicator,
  defaultHeight,
  state,
  onExpandedChange,
  children,
}: Props) {
  const drawer = useDrawer(defaultHeight, state);
  const { content, isExpanded } = drawer;

  useLayoutEffect(() => {
    if (!isExpanded && content.current) scrollToTop(content.current);
    setBouncing(!isExpanded);
    onExpandedChange(isExpanded);
  }, [isExpanded]);

  if (drawer.isHidden) return null;
  const position = positionOf(drawer, defaultHeight);
  const { minHeight = styles.drawerContainerInner.minHeight } = position;
  return (
    <View
      className="drawerContainer"
      style={{
        ...styles.drawerContainer,
        ...(!drawer.hasMoved && { transitionDuration: "0ms" }),
        backgroundColor: bgColor,
        ...style,
        ...position,
      }}
    >
      <View
        id="drawer-container-sticky-bar"
        className="drawerContainerStickyBar"
        style={styles.drawerContainerStickyBar}
      >
        {showIndicator && (
          <GrabBar color={bgColor} isExpanded={isExpanded} onToggle={() => drawer.request(!isExpanded)} />
        )}
      </View>
      <View
        id="drawer-container"
        className="drawerContainerInner"
        ref={content}
        style={{ ...styles.drawerContainerInner, paddingTop: showIndicator ? grabBarHeight : 0, minHeight }}
        {...drawer.swipeHandlers}
      >
        {children}
      </View>
    </View>
  );
}

function positionOf(
  { isExpanded, room, viewportPx, contentPx }: ReturnType<typeof useDrawer>,
  defaultHeight: number,
): StyleRecord {
  const headerHeight = room ? `${room.headerPx}px` : defaultRoom.headerHeight;
  const maxHeight = room ? `${room.maxPx}px` : defaultRoom.maxHeight;
  if (onServer)
    return isExpanded
      ? { top: 0, marginTop: headerHeight }
      : {
          top: "100vh",
          marginTop: -defaultHeight,
          // The same margin, for what is visible of the page. Browsers that don't know the unit keep the one above.
          marginBlockStart: `calc(100dvh - 100vh - ${collapsedHeight(defaultHeight)})`,
        };
  if (!isExpanded) {
    const heightPx = Math.min(toPx(defaultHeight), maxCollapsedShare * viewportPx, room?.maxPx ?? viewportPx);
    const minHeight = heightPx < toPx(defaultHeight) ? `${heightPx}px` : defaultHeight;
    return { top: `${viewportPx - heightPx}px`, minHeight, maxHeight };
  }

  // With little content it rises only as far as that.
  if (room && contentPx !== undefined && contentPx < room.maxPx)
    return { top: `${viewportPx - contentPx}px`, maxHeight };
  // Not "100vh": Safari counts what lies under its own bars.
  const height = `calc(${viewportPx}px - ${headerHeight})`;
  return { top: headerHeight, minHeight: height, maxHeight: height };
}

function GrabBar({ color, isExpanded, onToggle }: { color: string; isExpanded: boolean; onToggle(): void }) {
  function toggle(event: Event) {
    event.stopPropagation();
    event.preventDefault();
    onToggle();
  }
  const background = `linear-gradient(180deg, ${color} 50%, ${toRgba(color, 0)} 100%)`;
  return (
    <View
      className="drawerContainerIndicatorWrapper"
      style={{ ...styles.drawerContainerIndicatorWrapper, background }}
    >
      <View
        className="drawerContainerIndicator"
        style={styles.drawerContainerIndicator}
        role="button"
        tabindex="0"
        aria-label={isExpanded ? "收起" : "展开"}
        aria-expanded={isExpanded}
        onClick={toggle}
        onKeyDown={(event: KeyboardEvent) => ["Enter", " "].includes(event.key) && toggle(event)}
      >
        <View className="drawerContainerIndicatorIcon" style={styles.drawerContainerIndicatorIcon} />
      </View>
    </View>
  );
}

function scrollToTop(view: HTMLElement) {
  if (view.scrollTo) view.scrollTo({ left: 0, top: 0, behavior: "smooth" });
  else view.scrollTop = 0;
}

/** The app's own bounce would take the swipes that are meant for an open drawer. */
function setBouncing(bounces: boolean) {
  if (!window.Breezel?.isAvailable) return;
  const onFailure = (failure: unknown) => console.error(`failure: ${JSON.stringify(failure)}`);
  callBridge("Base", "setInnerScrollViewProperty", { bounces }, undefined, onFailure);
}
