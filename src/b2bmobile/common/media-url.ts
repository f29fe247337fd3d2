import {
  b2bStaticHost,
  b2bVideoAccount,
  b2bVideoHost,
  imageHostsByCode,
  marketplaceVideoHost,
} from "../../shared/settings/b2b";

interface ImageOptions {
  /** The side of the square that the image must fit, in pixels. */
  fileSize?: number;
  /** The same, for images on the host "img". */
  tpsSize?: number;
  xz?: boolean;
  quality?: number;
}

const sizeSuffix = /_\d+x\d+(xz)?(q\d+)?\.(png|jpe?g)(_\.webp)?/;

/** The URL below the static host's prefix for its image host, and that host's code; nothing for other hosts. */
function onStaticHost(url: string) {
  for (const [alias, host] of Object.entries(imageHostsByCode)) {
    const code = alias === "gw" ? "img" : alias;
    const prefix = `//${b2bStaticHost}/@${code}/`;
    if (url.startsWith(prefix)) return { url, code };
    if (url.startsWith(`//${host}/`)) return { url: url.replace(`//${host}/`, prefix), code };
  }
  return undefined;
}

function parseImage(address?: string, fileSize?: number, xz?: boolean, tpsSize?: number, quality?: number) {
  const bare = (address ?? "").replace(sizeSuffix, "").replace(/https?:/g, "");
  const image = onStaticHost(bare);
  if (!image) return bare;
  const { url, code } = image;
  if (code === "ossgw") {
    const size = fileSize && tpsSize ? Math.min(fileSize, tpsSize) : fileSize || tpsSize;
    const canResize = size && !url.includes("x-oss-process");
    return canResize ? `${url}?x-oss-process=image/resize,l_${size},limit_1/` : url;
  }
  if (url.includes(".gif")) return url;
  const size = code === "img" ? tpsSize || fileSize : fileSize;
  const suffix = (size ? `${size}x${size}${xz ? "xz" : ""}` : "") + (quality ? `q${quality}` : "");
  return suffix ? `${url}_${suffix}.jpg` : url;
}

/** From a file name such as "750-300.png". */
function storedSize(address: string) {
  const [, width = 0, height = 0] = /(\d+)-(\d+)\.(?:png|jpg|gif)/.exec(address) ?? [];
  return { width: Number(width), height: Number(height) };
}

/** One side of an image whose other side is scaled from `stored` to `wanted`. */
function scale(side: number, stored: number, wanted?: number) {
  if (!stored) return 0;
  return wanted ? Math.floor((side * wanted) / stored) : side;
}

const checkIsUrl = (text?: string) => /[-\w@:%+.~#?&/=]{2,256}\.[a-z]{2,4}\b/i.test(text ?? "");

const parseVideo = (address: string) =>
  address.replace(/^((?:https?:)?\/\/)([^/?#]+)/, (start, slashes: string, host: string) =>
    host === marketplaceVideoHost ? slashes + b2bVideoHost : start,
  );

export const mediaUrl = {
  optimizeImage: (address?: string, { fileSize, xz, tpsSize, quality }: ImageOptions = {}) =>
    parseImage(address, fileSize, xz, tpsSize, quality),
  parseImage,
  getImageHeight(address: string, width?: number) {
    const stored = storedSize(address);
    return scale(stored.height, stored.width, width);
  },
  getImageWidth(address: string, height?: number) {
    const stored = storedSize(address);
    return scale(stored.width, stored.height, height);
  },
  parseVideo,
  /** Where a video plays, from its id or its URL. */
  getVideoUrl(value?: string) {
    if (!value) return "";
    if (checkIsUrl(value)) return parseVideo(value);
    return `//${b2bVideoHost}/play/u/${b2bVideoAccount}/p/e/6/t/1/d/sd/${value}.mp4`;
  },
  checkIsUrl,
};
