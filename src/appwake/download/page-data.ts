/** What the shell hands to the download page, as JSON. */
export interface DownloadPageData {
  iosDownloadUrl?: string;
  androidDownloadUrl?: string;
  /** Packages for single channels, chosen by the query's `src`. */
  androidSrcDownloadUrlList?: { src: string; href: string }[];
  logo?: string;
  title?: string;
  slogan?: string;
  defaultBanner?: string;
  /** Chosen by the query's `beaconry`. */
  bannerList?: { beaconry: string; img: string }[];
}

/** Here `androidDownloadUrl` is the channel's own package, or empty. */
export interface ViewData extends DownloadPageData {
  nativeUrl: string;
  downloadUrl: string;
}

/** What the last number of a statistics pixel says. */
export const pixels = {
  shown: 1,
  ios: 2,
  android: 3,
  notOpened: 4,
  wechatAndroid: 5,
  problemPanel: 6,
  downloadAgain: 7,
  downloadByHand: 8,
  wechatIos: 9,
};

export const pixelCode = (name: keyof typeof pixels) => `lumeriaacti.201505.1101.${pixels[name]}`;
