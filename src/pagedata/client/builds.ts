import slotClient from "release:@orvq/pcom-dynamic/index";
import olderSlotClient from "release:@orvq/pcom-dynamic/index?page=component";

/** What sets the two releases of the page-data client apart. */
export interface ClientBuild {
  /** Query keys that tell fallback documents apart, joined by ","; by default those of all other clients. */
  fallbackQueryKeys?: string;
  /** Outside the app, a first screen from a fallback document gets a page-view id of its own. */
  renewsFallbackPvuuid: boolean;
  /** Status records end in the host and the page builder. */
  namesHostInStatus: boolean;
  /** Whose `trackMap` a fellow screen is tracked by. */
  fellowTrackMap: "own" | "first screen";
  /** Reads `grey` and `dataServicePolyfill` of `__fedataConfig`. */
  hasPreviewSwitches: boolean;
  /** Page builders whose previews use the mall's public gateway rather than the intranet's. */
  publicPreviewPlatforms: string[];
  /** The resource filter works on the page's own list. */
  sharesResourceList: boolean;
  /** The release of `@orvq/pcom-dynamic` in the default seed. */
  slotClientRelease: string;
}

export const currentBuild: ClientBuild = {
  renewsFallbackPvuuid: true,
  namesHostInStatus: true,
  fellowTrackMap: "own",
  hasPreviewSwitches: true,
  publicPreviewPlatforms: ["pagework", "ark-pub-admin"],
  sharesResourceList: true,
  slotClientRelease: slotClient,
};

export const earlierBuild: ClientBuild = {
  fallbackQueryKeys:
    "zvh_act_nativebar,zvh_bizStageId,zvh_fromout,zvh_inshopfrom,zvh_minisite_scene,zvh_pid,zvh_seed," +
    "zvh_solution_version,zvh_ttid",
  renewsFallbackPvuuid: false,
  namesHostInStatus: false,
  fellowTrackMap: "first screen",
  hasPreviewSwitches: false,
  publicPreviewPlatforms: ["pagework"],
  sharesResourceList: false,
  slotClientRelease: olderSlotClient,
};
