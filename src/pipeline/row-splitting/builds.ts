/*
 * Fills in `RowsBuild` twice, so that one `placeModules` can serve both kinds of page with their
 * own blocks, list choice and splitting.
 */
import { splitModule } from "../../render/api";
import {
  applyKnownHeights,
  crossBorderListFor,
  reportMissingClass,
  splitAndReport,
} from "./cross-border-rows";
import { blockAt, commonBlocks, crossBorderBlocks } from "./module-rows";
import type { RowsBuild } from "./place-modules";

export const marketplaceRows: RowsBuild = {
  blocks: commonBlocks,
  // The class alone decides here; an unknown position means the body.
  listFor: (_moduleInfo, { modulePosition }) => blockAt(commonBlocks, modulePosition),
  split: splitModule,
};

export const crossBorderRows: RowsBuild = {
  blocks: crossBorderBlocks,
  listFor: crossBorderListFor,
  split: splitAndReport,
  onMissingClass: reportMissingClass,
  onEdit: applyKnownHeights,
};
