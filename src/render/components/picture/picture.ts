import {
  type AppearEvent,
  createContext,
  type ElementProps,
  h,
  Image,
  type StyleRecord,
  useContext,
  useState,
  View,
  type ViewProps,
} from "../../../platform/components";
import { inNativeEngine } from "../../../shared/runtime";
import { placeholderImage } from "../../../shared/settings/images";
import { optimiseImageUrl } from "./image-url";
import { pictureStyle, type SizeProps } from "./picture-style";
import { supportsWebp } from "./webp-support";

export interface PictureProps extends ElementProps, SizeProps {
  source?: { uri?: string };
  /** How the image fills its box: "cover", "contain". */
  resizeMode?: string;
  /** Shown until a lazy image comes into view. */
  placeholder?: string;
  autoRemoveScheme?: boolean;
  autoReplaceDomain?: boolean;
  /** Requests an image no wider than it is shown. */
  autoScaling?: boolean;
  autoWebp?: boolean;
  forceWebp?: boolean;
  ignoreGif?: boolean;
  ignoreApng?: boolean;
  ignorePng?: boolean;
  autoCompress?: boolean;
  /** The first of the two `compressSuffix`, not the second. */
  highQuality?: boolean;
  compressSuffix?: string[] | string;
  /** Height of a box with children that has none of its own. */
  defaultHeight?: string | number;
  /** Loads the image when it comes into view. */
  lazyload?: boolean;
  /** Loads a lazy image a screen earlier. */
  preload?: boolean;
  scalingSizes?: number[];
  autoPixelRatio?: boolean;
  onLoad?(event: Event): unknown;
  onError?(event: Event): unknown;
}

/** Defaults for the `Picture`s below a provider. */
export const PictureContext = createContext<Pick<PictureProps, "lazyload" | "scalingSizes" | "forceWebp">>(
  {},
);

/** An image in the size, quality and format that its place needs; with children, a box with it as background. */
export function Picture(props: PictureProps) {
  const defaults = useContext(PictureContext) ?? {};
  const [hasAppeared, setHasAppeared] = useState(false);
  const {
    source,
    style: _style,
    resizeMode,
    placeholder = placeholderImage,
    autoRemoveScheme = true,
    autoReplaceDomain = true,
    autoScaling = true,
    autoWebp = true,
    forceWebp = defaults.forceWebp,
    ignoreGif = true,
    ignoreApng = true,
    ignorePng = true,
    autoCompress = true,
    highQuality = true,
    compressSuffix = ["Q75", "Q50"],
    defaultHeight = "750rpx",
    lazyload = defaults.lazyload ?? false,
    preload = false,
    scalingSizes = defaults.scalingSizes,
    autoPixelRatio = true,
    width: _width,
    height: _height,
    children,
    onLoad,
    onError,
    onAppear,
    ...rest
  } = props;
  const style = pictureStyle(props);
  if (inNativeEngine) return nativePicture(props, style);

  const suffixes = typeof compressSuffix === "string" ? compressSuffix.split(",") : compressSuffix;
  const optimisedUrl =
    source?.uri &&
    optimiseImageUrl(source.uri, {
      ignoreGif,
      ignorePng,
      ignoreApng,
      removeScheme: autoRemoveScheme,
      replaceDomain: autoReplaceDomain,
      scalingWidth: autoScaling && style.width ? String(style.width) : 0,
      scalingSizes,
      autoPixelRatio,
      webp: forceWebp || (autoWebp && supportsWebp()),
      compressSuffix: autoCompress ? suffixes[highQuality ? 0 : 1] : "",
    });
  const isShown = !lazyload || hasAppeared;
  const uri = (isShown ? optimisedUrl : placeholder) || undefined;

  const attributes: ViewProps = { ...rest, "data-once": true, style, onAppear };
  if (lazyload) {
    const show = () => setHasAppeared(true);
    if (preload) attributes.onPreAppear = show;
    else {
      attributes.onAppear = (event: AppearEvent) => {
        show();
        onAppear?.(event);
      };
    }
  }
  if (!hasChildren(children)) {
    return h(Image, { ...attributes, source: { uri }, resizeMode, ...(isShown && { onLoad, onError }) });
  }
  attributes.style = {
    ...style,
    backgroundImage: uri && `url(${JSON.stringify(uri)})`,
    backgroundSize: resizeMode || "cover",
    backgroundRepeat: "no-repeat",
    backgroundPosition: resizeMode === "cover" || resizeMode === "contain" ? "center" : undefined,
    height: style.height || defaultHeight,
  };
  return h(View, attributes, children);
}

Picture.displayName = "Picture";
Picture.PictureContext = PictureContext;

const hasChildren = (children: unknown) => (Array.isArray(children) ? children.length > 0 : !!children);

/** The native engine loads images by itself. */
function nativePicture({ style: _, width, height, ...props }: PictureProps, style: StyleRecord) {
  const { defaultHeight, resizeMode = style.height ? undefined : "contain" } = props;
  return h(Image, { ...props, style: { ...style, height: style.height || defaultHeight, resizeMode } });
}
