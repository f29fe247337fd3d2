export interface FitOptions {
  /** "webp" where the browser decodes it; otherwise none for the image store, and "jpg" for the gateway. */
  format?: string;
  /** URLs that match stay as they are. */
  ignoreReg?: RegExp;
  /** "<W>x<H>", in place of the computed size. */
  size?: string;
  /** The original's width and height; by default read from a "-<W>-<H>." in its name. */
  srcSize?: (number | string | undefined)[];
  /** 75, "75", "Q75" or "75Q", in place of the computed quality. */
  quality?: number | string;
  /** Default: "s50". */
  sharpen?: string;
  /** Drops what an ordinary suffix of the URL asked for. Default: true. */
  clean?: boolean;
  /** Fits GIF and SVG files too. */
  isForce?: boolean;
  // Parts of the suffix, as the image services spell them.
  crop?: string;
  cut?: string;
  circle?: string;
  rotate?: string;
  /** The host through which the image store is asked. */
  kvroHostname?: string;
  /** The same for the image gateway. */
  ossHostname?: string;
  /** The start of a URL that gives way to that host. */
  domainCList?: RegExp;
  /** For `DatalazyPlugin`: images with alt or title text become inline blocks. Default: true. */
  openSetDisplay?: boolean;
  /** Set by `DatalazyPlugin`: the element whose images it handles. */
  imgContext?: Element;
}

declare global {
  interface Window {
    /** The page's defaults for image fitting. */
    crossimageConfig?: FitOptions;
    /** One quality for all images of the page. */
    __lumeria_crossimage_quality?: number | string;
  }
}
