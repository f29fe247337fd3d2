import {
  type AppearEvent,
  createContext,
  h,
  Image,
  type Style,
  type StyleRecord,
  useContext,
  useState,
  View,
  type ViewProps,
} from "../../../platform/components";
import { inNativeEngine } from "../../../shared/runtime";
import { placeholderImage } from "../../../shared/settings/images";
import { fitAddress } from "./fit-address";
import { pictureStyle } from "./picture-style";
import { showsWebp } from "./webp-support";

export interface PictureProps extends Omit<ViewProps, "style"> {
  source?: { uri?: string };
  /** Also as text: "width:100rpx;height:100rpx". */
  style?: Style | string;
  /** How the picture fills its box: "cover", "contain". */
  resizeMode?: string;
  /** Shown until a lazy picture comes into view. */
  placeholder?: string;
  autoRemoveScheme?: boolean;
  autoReplaceDomain?: boolean;
  /** Asks for a picture no wider than it is shown. */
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
  /** Height of a box with content that has none of its own. */
  defaultHeight?: string | number;
  /** Loads the picture when it comes into view. */
  lazyload?: boolean;
  /** Loads a lazy picture a screen earlier. */
  preload?: boolean;
  scalingSizes?: number[];
  autoPixelRatio?: boolean;
  /** The picture's own measures, from which a missing height follows. */
  width?: number | string;
  height?: number | string;
  onLoad?(event: Event): unknown;
  onError?(event: Event): unknown;
}

/** What the pictures below a provider do unless they say otherwise. */
export const PictureContext = createContext<Pick<PictureProps, "lazyload" | "scalingSizes" | "forceWebp">>(
  {},
);

/** A picture in the size, quality and format that its place on the page needs; with content, a box with the picture behind it. */
export function Picture(props: PictureProps) {
  const shared = useContext(PictureContext) ?? {};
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
    forceWebp = shared.forceWebp,
    ignoreGif = true,
    ignoreApng = true,
    ignorePng = true,
    autoCompress = true,
    highQuality = true,
    compressSuffix = ["Q75", "Q50"],
    defaultHeight = "750rpx",
    lazyload = shared.lazyload ?? false,
    preload = false,
    scalingSizes = shared.scalingSizes,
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
  const fitted =
    source?.uri &&
    fitAddress(source.uri, {
      ignoreGif,
      ignorePng,
      ignoreApng,
      removeScheme: autoRemoveScheme,
      replaceDomain: autoReplaceDomain,
      scalingWidth: (autoScaling && (style.width as string)) || 0,
      scalingSizes,
      autoPixelRatio,
      webp: forceWebp || (autoWebp && showsWebp()),
      compressSuffix: autoCompress ? suffixes[highQuality ? 0 : 1] : "",
    });
  const isShown = !lazyload || hasAppeared;
  const uri = (isShown ? fitted : placeholder) || undefined;

  const attributes: Record<string, unknown> = { ...rest, "data-once": true, style, onAppear };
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
  if (!hasContent(children)) {
    return h(Image, { ...attributes, source: { uri }, resizeMode, ...(isShown && { onLoad, onError }) });
  }
  attributes.style = {
    ...style,
    backgroundImage: `url(${uri})`,
    backgroundSize: resizeMode || "cover",
    backgroundRepeat: "no-repeat",
    backgroundPosition: resizeMode === "cover" || resizeMode === "contain" ? "center" : undefined,
    height: style.height || defaultHeight,
  };
  return h(View, attributes, children);
}

Picture.displayName = "Picture";
Picture.PictureContext = PictureContext;

const hasContent = (children: unknown) => (Array.isArray(children) ? children.length > 0 : !!children);

/** The native engine fetches pictures by itself. */
function nativePicture({ style: _, width, height, ...props }: PictureProps, style: StyleRecord) {
  const { defaultHeight, resizeMode = style.height ? undefined : "contain" } = props;
  return h(Image, { ...props, style: { ...style, height: style.height || defaultHeight, resizeMode } });
}
