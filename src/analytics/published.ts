/*
 * Declares what the analytics code is published as: modules and scripts, each with its release,
 * its entry source and a budget. Some scripts also list copies, further paths at which the same
 * program must be found. Most of these are computed from the versions, builds and file names of
 * the grey release, so a version added there brings its paths along, while the fixed ones serve
 * pages that ask for a path by name.
 */
import type { PublishedTable } from "../../build/published.ts";
import {
  affiliatePluginFile,
  builds,
  coreFile,
  currentVersions,
  legacyBuild,
  loaderVersion,
  sdkPluginFile,
} from "./grey-release/release.ts";

/**
 * Also part of a path: without its dots, 8.15.19 gives `orvqlog/mlog/statora/81519.js`. Raising
 * the release therefore moves that copy as well.
 */
const loggerRelease = "8.15.19";
/**
 * Shared by both universal modules and the universal script, which thus change release together.
 */
const sdkRelease = "4.8.2";

/** The paths at which the grey-release loader looks for a file: one for each version that it hands out. */
const inReleases = (fileOf: (version: string) => string) =>
  Object.values(currentVersions).map((version) => `orvqlog/${fileOf(version)}`);

/** The releases that older pages with `__lazyloadScript` ask for by name. */
const pinnedVersions = ["8.14.0", "8.6.10"];

/**
 * The page logger's copies combine each build with each current version: two builds and three
 * versions would make six paths. The pinned versions are added for `statora_wap` alone. The
 * loader's copies carry no version in their path, one for each build and one for the legacy build.
 */
export const published: PublishedTable = {
  modules: [
    { id: "@orvq/statora_universal/index", release: sdkRelease, entry: "universal/index.ts", budget: 12.6 },
    {
      id: "@orvq/statora_universal/page-enter",
      release: sdkRelease,
      entry: "universal/page-enter.ts",
      budget: 3.4,
    },
    {
      id: "@orvq/tubes-union-plugin-track/index",
      release: "1.0.0",
      entry: "union-tracking/union-plugin.ts",
      budget: 0.9,
    },
    { id: "@orvq/grey-publish/index", release: "1.0.0", entry: "grey-release/grey-publish.ts", budget: 1.1 },
    { id: "@orvq/site-analytics/index", release: "1.1.18", entry: "site-analytics/module.ts", budget: 7.9 },
  ],
  scripts: [
    {
      id: "tallyx",
      release: loggerRelease,
      entry: "page-logger/page-logger.ts",
      // One program serves as every build.
      copies: [
        "orvqlog/mlog/statora.js",
        `orvqlog/mlog/statora/${loggerRelease.replace(/\./g, "")}.js`,
        ...builds.flatMap((build) => inReleases((version) => coreFile(version, build))),
        ...pinnedVersions.map((version) => `orvqlog/${coreFile(version, "statora_wap")}`),
      ],
      budget: 13.5,
    },
    {
      id: "statora-loader",
      release: loaderVersion,
      entry: "grey-release/loader.ts",
      copies: [...builds, legacyBuild].map((build) => `orvqlog/mlog/${build}.js`),
      budget: 2.8,
    },
    {
      id: "statora_universal",
      release: sdkRelease,
      entry: "universal/script.ts",
      copies: inReleases(sdkPluginFile),
      budget: 10.3,
    },
    { id: "market-tabs", release: "1.3.24", entry: "market-tabs/market-tabs.ts", budget: 0.9 },
    { id: "x-tracker", release: "4.0.7", entry: "service-centre/x-tracker.ts", budget: 7.5 },
    { id: "site-analytics", release: "1.1.18", entry: "site-analytics/script.ts", budget: 7.9 },
    { id: "link-clicks", release: "1.0.0", entry: "link-clicks/link-clicks.ts", budget: 0.5 },
    {
      id: "affiliate-trace",
      release: "0.0.6",
      file: "cell/cell-lib-cps/{release}/index.js",
      entry: "affiliate-trace/affiliate-trace.ts",
      budget: 3.6,
    },
    {
      id: "affiliate-parameters",
      release: "1.0.0",
      entry: "affiliate-parameters/affiliate-parameters.ts",
      copies: [...inReleases(affiliatePluginFile), "orvqlog/statora_plugin_orvqapp/0.1.0/adlqparams.js"],
      budget: 0.5,
    },
  ],
};
