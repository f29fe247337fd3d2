// The release of the page logger that is under way. A new one changes this file alone.

export const builds = ["statora_std", "statora_wap", "statora_int", "statora_u", "statora_o"];
/** Pages that still ask for it get "statora_std". */
export const legacyBuild = "statora_v2";

export const releaseStamp = "20210914193328";
export const loaderVersion = "0.21.2";
export const pluginVersion = "0.7.11";

export type VersionType = "stable" | "grey" | "dev";

export const currentVersions: Partial<Record<VersionType, string>> = { stable: "8.15.13", grey: "8.15.14" };
const oldestVersion = "8.5.9";

/** From when on (local time: year, month, day, hour, minute) which share of visitors gets the grey version. */
const schedule = [
  { from: 202109141700, share: 0.1 },
  { from: 202109142100, share: 0.5 },
  { from: 202109151200, share: 1 },
];

/** Ratios count in ten-thousandths. */
export const fullRatio = 10_000;

/** Undefined before the release has begun. */
export function ratioAt(date: Date) {
  const parts = [date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes()];
  const minute = parts.reduce((digits, part) => digits * 100 + part, date.getFullYear());
  const step = schedule.filter(({ from }) => from <= minute).pop();
  return step && Math.floor(step.share * fullRatio);
}

export function versionsOf(build: string): Record<VersionType, string> {
  const { stable = oldestVersion, grey = stable, dev = grey } = builds.includes(build) ? currentVersions : {};
  return { stable, grey, dev };
}

// Files, below the CDN's folder "/orvqlog"
export const coreFile = (version: string, build: string) => `s/${version}/${build}.js`;
export const affiliatePluginFile = (version: string) => `s/${version}/plugin/affiliate-parameters.js`;
export const sdkPluginFile = (version: string) => `s/${version}/plugin/statora-universal.js`;

export interface BuildChoice {
  build: string;
  /** "VQ" on the video site. */
  businessUnit?: string;
}

/** What runs before the logger. The video site has no affiliates. */
export const frontPlugins = (version: string, { businessUnit }: BuildChoice) =>
  businessUnit === "VQ" ? [] : [affiliatePluginFile(version)];

/** What runs after it. */
export const plugins = (version: string, { build }: BuildChoice) =>
  build === "statora_u" ? [sdkPluginFile(version)] : [];
