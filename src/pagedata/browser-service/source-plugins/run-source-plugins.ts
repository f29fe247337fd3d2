/*
 * Runs the plugins one after another over the same draft, before its slots are requested. They
 * write into the parameters of the tags in `srtvReq` in place, so a later plugin sees and can
 * replace what an earlier one set.
 */
import { findRegion, homeRegionId } from "../../../shared/regions";
import { asString } from "../../../shared/values/objects";
import { addBackupParams, campaignPageId } from "../draft";
import type { Context, Draft } from "../types";
import { cookieRegionId } from "../visitor-region";
import { addOverseasMarks } from "./overseas-marks";
import { addSupermarketAddress } from "./supermarket-address";

/** Adds to the tags of the screen's requests what the slots need to know of page and visitor. */
export async function runSourcePlugins(draft: Draft, context: Context) {
  // `addRegionArea` has to follow `addSupermarketAddress`: its `smAreaId` replaces the one from
  // the address in a tag's parameters.
  for (const plugin of [addPageType, addSupermarketAddress, addRegionArea, addOverseasMarks]) {
    await plugin(draft, context);
  }
}

function addPageType(draft: Draft) {
  const { pageInfo, srtvReq = [] } = draft;
  // Only the last part of the path counts: "a/main-2" gives "main", while "a/domain" and "main/a"
  // give nothing.
  const [, pageType] = /(?:^|\/)(main|industry)(?:-[^/]*)?$/.exec(asString(pageInfo.path)) ?? [];
  pageInfo.campaignPageId ??= campaignPageId(draft);
  for (const { reqdata } of srtvReq) {
    if (pageType) reqdata.__data_param.campaignPageType = pageType;
    if (pageInfo.campaignPageId) reqdata.__data_param.zvh_pid = String(pageInfo.campaignPageId);
  }
}

function addRegionArea({ srtvReq = [] }: Draft, context: Context) {
  const regionId = cookieRegionId(context);
  if (!regionId || regionId === homeRegionId) return;
  const region = findRegion(regionId);
  // For a region that `findRegion` doesn't find, `regionId` goes out alone, and only that name is
  // passed on as a backup parameter.
  const area = { regionId, ...(region && { smAreaId: region.countryCode }) };
  for (const { reqdata } of srtvReq)
    addBackupParams(Object.assign(reqdata.__data_param, area), ...Object.keys(area));
}
