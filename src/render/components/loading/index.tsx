import { h, render, type StyleRecord, View } from "../../../platform/components";
import { Filled, Outline } from "./drawings";
import "./loading.css";

export interface LoadingProps {
  /** "line", the default, is the outline; any other the filled mark with its shadow. */
  type?: string;
  /** The drawing's width: design units, or a CSS length. */
  size?: number | string;
  color?: string;
  shadowColor?: string;
  className?: string;
  style?: StyleRecord;
}

export interface ToastProps extends LoadingProps {
  /** A shadow around the toast. */
  shadow?: boolean;
}

const designWidth = 750;

function toWidth(size: number | string) {
  if (typeof size === "string" && !size.includes("rpx")) return size;
  return `${((Number.parseFloat(String(size)) / designWidth) * 100).toFixed(6)}vw`;
}

function mark(id: string, props: LoadingProps) {
  const { type = "line", color = "#7c48db", shadowColor = "#CDCDCD", className, style } = props;
  const [Drawing, defaultSize] = type === "line" ? [Outline, "80rpx"] : [Filled, "100rpx"];
  return (
    <View id={id} className={className} style={style} role="status" aria-label="加载中">
      <Drawing width={toWidth(props.size ?? defaultSize)} color={color} shadowColor={shadowColor} />
    </View>
  );
}

/** The cross-border and merchant sites' busy indicator, in place. `show` puts it over the page. */
export function Loading(props: LoadingProps) {
  return mark("loading-full", props);
}

let toastContainer: HTMLElement | undefined;

export function show({ shadow, size = "80rpx", style, ...props }: ToastProps = {}) {
  hide();
  toastContainer = document.body.appendChild(document.createElement("div"));
  toastContainer.id = "loading-toast-wrapper";
  const boxShadow = shadow ? "0 0.04rem 0.8rem rgba(0, 0, 0, 0.3)" : "none";
  render(mark("loading-toast", { ...props, size, style: { boxShadow, ...style } }), toastContainer);
}

export function hide() {
  if (!toastContainer) return;
  render(null, toastContainer);
  toastContainer.remove();
  toastContainer = undefined;
}

Loading.show = show;
Loading.hide = hide;

export default Loading;
