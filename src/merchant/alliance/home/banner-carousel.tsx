import { Component, h, View } from "../../../platform/components";
import { background } from "../../background";
import { type AllianceSiteData, image } from "../site-data";
import { swipeHandlers } from "./swipe";

type Props = Pick<AllianceSiteData, "banner">;

interface State {
  currentIndex: number;
  /** The slide in the frame. It is the copy for a moment, while `currentIndex` is 0 already. */
  position: number;
  isAnimated: boolean;
  height: number;
}

const autoplayIntervalMs = 3000;
const transitionMs = 1000;
const design = { widthPx: 1920, heightPx: 717, remPx: 100 };

const slideHeight = () => (document.documentElement.clientWidth * design.heightPx) / design.widthPx;

function fitRootFontSize() {
  document.documentElement.style.fontSize = `${(innerWidth / design.widthPx) * design.remPx}px`;
}

/** Slides that always move on to the left: a copy of the first follows the last, and is then swapped for it. */
export class BannerCarousel extends Component<Props, State> {
  override state: State = { currentIndex: 0, position: 0, isAnimated: false, height: slideHeight() };
  private timer?: number;
  private jumpBackTimer?: number;
  /** Either keeps the slides still: a mouse over them, or a visitor who has come in with the Tab key. */
  private holds = { mouse: false, keyboard: false };

  override componentDidMount() {
    fitRootFontSize();
    // For the rest of the page's life. Adding the same listener on a later visit does nothing.
    addEventListener("resize", fitRootFontSize);
    addEventListener("resize", this.changeHeight);
    this.autoplay();
  }

  override componentWillUnmount() {
    this.halt();
    clearTimeout(this.jumpBackTimer);
    removeEventListener("resize", this.changeHeight);
  }

  changeHeight = () => this.setState({ height: slideHeight() });

  halt = () => clearInterval(this.timer);

  autoplay = () => {
    this.halt();
    if (!this.props.banner.length || this.holds.mouse || this.holds.keyboard) return;
    this.timer = window.setInterval(() => this.play(), autoplayIntervalMs);
  };

  private hold(by: "mouse" | "keyboard", isHeld: boolean) {
    if (this.holds[by] === isHeld) return;
    this.holds[by] = isHeld;
    this.autoplay();
  }

  play() {
    const position = this.state.currentIndex + 1;
    const isCopy = position >= this.props.banner.length;
    this.setState({ position, currentIndex: isCopy ? 0 : position, isAnimated: true });
    if (!isCopy) return;
    this.jumpBackTimer = window.setTimeout(
      () => this.setState({ position: 0, isAnimated: false }),
      transitionMs,
    );
  }

  scrollTo(index: number) {
    this.halt();
    clearTimeout(this.jumpBackTimer);
    this.setState({ position: index, currentIndex: index, isAnimated: true }, this.autoplay);
  }

  private swipe = swipeHandlers((step) => {
    const count = this.props.banner.length;
    this.scrollTo((this.state.currentIndex + step + count) % count);
  });

  override render() {
    const { banner } = this.props;
    const { currentIndex, position, isAnimated, height } = this.state;
    if (!banner.length) return null;
    const bannerList = [...banner, ...banner.slice(0, 1)];
    const rowStyle = {
      height: `${height}px`,
      transform: `translateX(${-100 * position}%)`,
      transition: isAnimated ? `transform ${transitionMs}ms` : "none",
    };
    return (
      <View
        className="alliance-banner"
        onKeyUp={({ key }: KeyboardEvent) => key === "Tab" && this.hold("keyboard", true)}
        onFocusOut={() => this.hold("keyboard", false)}
        onPointerDown={() => this.hold("keyboard", false)}
        {...this.swipe}
      >
        <View
          className="alliance-slides"
          style={rowStyle}
          onPointerEnter={({ pointerType }: PointerEvent) => this.hold("mouse", pointerType === "mouse")}
          onPointerLeave={() => this.hold("mouse", false)}
        >
          {bannerList.map((slide, index) => (
            <Slide key={index} {...slide} isShown={index === position} />
          ))}
        </View>
        <div className="alliance-dots">
          {bannerList.map((_, index) => (
            <button
              key={index}
              type="button"
              hidden={index === banner.length}
              aria-label={`第${index + 1}张`}
              aria-current={index === currentIndex}
              onClick={() => this.scrollTo(index)}
            />
          ))}
        </div>
      </View>
    );
  }
}

function Slide({ pic, text1, text2, url, isShown }: Props["banner"][number] & { isShown: boolean }) {
  return (
    <View className="alliance-slide" style={background(pic)} aria-hidden={!isShown}>
      <div>
        <strong>{text1}</strong>
        <p>{text2}</p>
        <a href={url || undefined} target="_blank" rel="noopener" tabIndex={isShown ? undefined : -1}>
          <img src={image("banner-button")} alt="了解更多" />
        </a>
      </div>
    </View>
  );
}
