import { useLayoutEffect, useRef, useState } from "../../../../platform/components";
import { fireWindowEvent } from "../../../../platform/window-events";
import { globalScope } from "../../../../shared/runtime";
import { useWindowEvents } from "../use-window-events";
import { noPoint, pointOf, swipeBetween } from "./swipe";

declare global {
  interface Window {
    /** The page has a drawer. */
    __$initDrawer?: boolean;
  }
  // How modules and the drawer talk. Modules fire most of these, so the detail may be missing.
  interface WindowEventMap {
    initDrawerContainer: Event;
    /** Sets the state. `forceExpanded` holds the drawer open until it is taken back. */
    toggleDrawer: CustomEvent<{ isExpanded?: boolean; forceExpanded?: boolean } | null>;
    /** Asks for a state; a drawer with little content refuses to expand. */
    toggleDrawerByInner: CustomEvent<{ isExpanded?: boolean } | null>;
    /** In pixels. */
    updateHeaderPlaceHolderHeight: CustomEvent<{ height?: number } | null>;
    hideDrawerContainer: Event;
    getDrawerStatus: Event;
    drawerStatus: CustomEvent<{ isExpanded: boolean; forceExpand: boolean }>;
  }
}

/** What modules and the visitor have made of the drawer. */
export interface DrawerState {
  isExpanded: boolean;
  forceExpanded: boolean;
  isHidden: boolean;
}

const designWidth = 750;

export const toPx = (designUnits: number) =>
  Math.round((designUnits * innerWidth) / designWidth) || designUnits / 2;

/** All that changes the drawer's state: window events, and swipes on its content. */
export function useDrawer(defaultHeight: number, state: DrawerState) {
  const content = useRef<HTMLElement>(null);
  const [isExpanded, setExpanded] = useState(state.isExpanded);
  const [isHidden, setHidden] = useState(state.isHidden);
  /** Before that it only finds its place, which a server could not measure. */
  const [hasMoved, setMoved] = useState(false);
  /** What stays visible of the head, and what that leaves for the drawer. */
  const [room, setRoom] = useState<{ headerPx: number; maxPx: number }>();
  const [viewportPx, setViewportPx] = useState(globalScope.innerHeight);
  const [contentPx, setContentPx] = useState<number>();
  const touch = useRef({ scrollToTop: true, canScroll: false, start: noPoint }).current;

  function setHeaderHeight(headerPx: number | undefined) {
    if (innerHeight && headerPx !== undefined) setRoom({ headerPx, maxPx: innerHeight - headerPx });
  }
  // A snapshot of the page may lie before the root, with a header of its own.
  const measure = () => setHeaderHeight(document.querySelector("#recyclerview #headerWrapper")?.scrollHeight);

  function request(wantsExpanded: boolean) {
    const canExpand = (content.current?.scrollHeight ?? 0) > toPx(defaultHeight);
    if (wantsExpanded && !canExpand) console.log("forbidden toggle to expand drawer");
    else fireWindowEvent("toggleDrawer", { isExpanded: wantsExpanded || state.forceExpanded });
  }

  useWindowEvents({
    toggleDrawer({ detail }) {
      if (typeof detail?.forceExpanded === "boolean") state.forceExpanded = detail.forceExpanded;
      state.isExpanded = state.forceExpanded || !!detail?.isExpanded;
      setMoved(true);
      setExpanded(state.isExpanded);
    },
    toggleDrawerByInner: ({ detail }) => request(!!detail?.isExpanded),
    updateHeaderPlaceHolderHeight: ({ detail }) => setHeaderHeight(detail?.height || undefined),
    hideDrawerContainer() {
      state.isHidden = true;
      setHidden(true);
    },
    getDrawerStatus: () =>
      fireWindowEvent("drawerStatus", { isExpanded: state.isExpanded, forceExpand: state.forceExpanded }),
    resize() {
      setViewportPx(innerHeight);
      measure();
    },
  });
  // After every render: a further screen may have added floors.
  useLayoutEffect(() => setContentPx(content.current?.scrollHeight));
  useLayoutEffect(() => {
    measure();
    window.dispatchEvent(new CustomEvent("initDrawerContainer"));
    window.__$initDrawer = true;
  }, []);

  const swipeHandlers = {
    onScroll() {
      // iOS scrolls past the top.
      touch.scrollToTop = (content.current?.scrollTop ?? 0) <= 0;
      touch.canScroll = true;
    },
    onTouchStart(event: TouchEvent) {
      const { scrollHeight = 0, clientHeight = 0 } = content.current ?? {};
      touch.canScroll ||= scrollHeight > clientHeight;
      touch.start = touch.scrollToTop ? pointOf(event) : noPoint;
    },
    onTouchMove(event: TouchEvent) {
      // A pull at the top is for the drawer, and must not move the page.
      const isPullDown = touch.scrollToTop && touch.start.y > 0 && pointOf(event).y > touch.start.y;
      if (isPullDown && event.cancelable) event.preventDefault();
      event.stopPropagation();
    },
    onTouchEnd(event: TouchEvent) {
      const swipe = swipeBetween(touch.start, pointOf(event));
      if (!swipe) return;
      if (!touch.scrollToTop || !touch.canScroll) request(true);
      else if (swipe.isVertical) {
        console.log("drawer touch end to collapse drawer", swipe.angle);
        request(false);
      }
    },
  };

  return { content, isExpanded, isHidden, hasMoved, room, viewportPx, contentPx, request, swipeHandlers };
}
