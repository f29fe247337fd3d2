/*
 * Renders the pages into a clipped row and leaves all movement to a `SwiperEngine`, which works on
 * the DOM directly. The engine is created once, a frame after the first layout, so until then
 * `switchTo` does nothing. Its events come back through the latest props.
 */
import {
  type ComponentChildren,
  h,
  type Ref,
  type Style,
  toChildArray,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  View,
} from "../../../platform/components";
import { SwiperEngine, type SwiperMove, type SwiperOptions } from "./engine";

export type { SwiperMove, SwiperOptions };

export interface SwiperHandle {
  switchTo(index: number): void;
}

export interface SwiperProps {
  /** Read once, as the pages are: give the swiper a new `key` when their number changes. */
  config?: SwiperOptions;
  style?: Style;
  itemStyle?: Style;
  onMoveStart?(move: SwiperMove): void;
  /** Called when a move has ended. */
  onChange?(move: SwiperMove): void;
  ref?: Ref<SwiperHandle>;
  children?: ComponentChildren;
}

/** A carousel with one full-width page for each child. */
export function Swiper(props: SwiperProps) {
  const root = useRef<HTMLElement>(null);
  const engine = useRef<SwiperEngine | undefined>(undefined);
  const latestProps = useRef(props);
  // Written on each render, because the engine's listeners are attached only once and would
  // otherwise keep calling the first render's callbacks.
  latestProps.current = props;

  useImperativeHandle(props.ref, () => ({ switchTo: (index) => engine.current?.setCurrentItem(index) }), []);

  useLayoutEffect(() => {
    const frame = requestAnimationFrame(() => {
      if (!root.current) return;
      engine.current = new SwiperEngine(root.current, latestProps.current.config);
      engine.current.on("movestart", (move) => latestProps.current.onMoveStart?.(move));
      engine.current.on("moveend", (move) => latestProps.current.onChange?.(move));
    });
    // An unmount before the frame means no engine is made; after it, the engine has listeners and
    // timers to give up.
    return () => {
      cancelAnimationFrame(frame);
      engine.current?.destroy();
    };
  }, []);

  // Without `flexShrink: 0`, three pages in a 320px box would share it; with it the row is 960px
  // wide, and the engine measures 960 / 3 = 320 a page.
  const itemStyle = { minHeight: "1px", width: "100%", flexShrink: 0, ...props.itemStyle };
  return (
    <View ref={root} className="h2-swiper" style={{ width: "100%", overflowX: "hidden", ...props.style }}>
      <View className="scroller" style={{ display: "flex", flexDirection: "row" }}>
        {toChildArray(props.children).map((page, index) => (
          <View key={index} className="item" style={itemStyle}>
            {page}
          </View>
        ))}
      </View>
    </View>
  );
}

export default Swiper;
