import {
  type ComponentChildren,
  h,
  toChildArray,
  useRef,
  useState,
  View,
} from "../../../platform/components";
import { Swiper, type SwiperHandle, type SwiperOptions } from "../swiper";
import "./slider.css";

export interface SliderProps extends Pick<SwiperOptions, "pausesUnderMouse" | "movesAlone"> {
  /** Its name for screen readers. */
  label: string;
  className?: string;
  intervalMs: number;
  transitionMs?: number;
  children?: ComponentChildren;
}

const swipeThresholdPx = 30;
const arrowSteps: Record<string, number | undefined> = { ArrowLeft: -1, ArrowRight: 1 };

/** One slide for each child, in a loop that plays by itself, with a dot for each. */
export function Slider({ children, ...props }: SliderProps) {
  const slides = toChildArray(children);
  // The swiper reads its pages once.
  return <Slides key={slides.length} slides={slides} {...props} />;
}

function Slides({
  slides,
  label,
  className = "",
  intervalMs,
  transitionMs,
  pausesUnderMouse,
  movesAlone = false,
}: SliderProps & { slides: ComponentChildren[] }) {
  const swiper = useRef<SwiperHandle>(null);
  const dots = useRef<HTMLDivElement>(null);
  const mouseDownX = useRef<number | undefined>(undefined);
  const [current, setCurrent] = useState(0);
  const moves = slides.length > 1 || movesAlone;
  const step = (by: number) => swiper.current?.switchTo(current + by);

  function stepByArrow({ key }: KeyboardEvent) {
    const by = arrowSteps[key];
    if (!by || !moves) return;
    // Or the focus would stay on a link that has slid out of sight.
    const next = (current + by + slides.length) % slides.length;
    dots.current?.querySelectorAll("button")[next]?.focus({ preventScroll: true });
    step(by);
  }

  /** The swiper follows fingers only. A mouse drag ends in a click, which mustn't open the slide's link. */
  function stepByDrag(event: MouseEvent) {
    const travel = event.clientX - (mouseDownX.current ?? event.clientX);
    mouseDownX.current = undefined;
    if (!event.detail || Math.abs(travel) < swipeThresholdPx) return;
    event.preventDefault();
    event.stopPropagation();
    step(-Math.sign(travel));
  }

  return (
    <View
      className={`vyxa-slider ${className}`}
      role="group"
      aria-label={label}
      onKeyDown={stepByArrow}
      onMouseDown={({ clientX }: MouseEvent) => (mouseDownX.current = clientX)}
      onDragStart={(event: Event) => event.preventDefault()}
      onClickCapture={stepByDrag}
    >
      <Swiper
        ref={swiper}
        config={{
          loop: moves,
          autoPlay: moves,
          autoPlayInterval: intervalMs,
          countsFromMoves: true,
          pausesUnderMouse,
          movesAlone,
          transitionDuration: transitionMs,
          threshold: swipeThresholdPx,
        }}
        onMoveStart={({ currentIndex }) => setCurrent(currentIndex)}
      >
        {slides}
      </Swiper>
      <div ref={dots} className="vyxa-slider-dots" hidden={!moves}>
        {slides.map((_, index) => (
          <button
            key={index}
            type="button"
            aria-label={`${index + 1} / ${slides.length}`}
            aria-current={index === current}
            onClick={() => swiper.current?.switchTo(index)}
          />
        ))}
      </div>
    </View>
  );
}
