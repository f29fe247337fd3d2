// Statistics. A logger that is missing or fails never stops a tap.
import type { CodeTracker } from "../../platform/contracts/code-tracker";
import type { RecordKind } from "../../platform/contracts/logger";
import { attempt } from "../../shared/guarded";
import { joinPairs } from "../../shared/urls/query";
import type { Params } from "../model/sku-types";
import { userAgentHas } from "./container";

export const track: CodeTracker["batTrack"] = (...args) => attempt(() => window.batTrack?.(...args));

/** Some log keys want their checksum in the place of the method. */
export function record(logkey: string, kind: RecordKind, gokey = "", method = "GET") {
  attempt(() => window.tallyx?.record?.(logkey, kind, gokey, method));
}

export const stepLogkey = (step: string) => `/h5-vndq.h5-vndq-detail.${step}`;

/** A step on the way from the page's start to the order. With `echo`, the console gets it too. */
export function recordStep(step: string, { source, ...context }: Params = {}, { echo = false } = {}) {
  const isOrvqApp = userAgentHas("OrvqApp(");
  const gokey = joinPairs({ sellerType: "B", ...(!!source && { source }), isOrvqApp, ...context });
  record(stepLogkey(step), "EXP", gokey);
  if (echo) console.log(stepLogkey(step), gokey);
}

export const recordClick = (name: string, checksum?: string) =>
  record(`/lumeriadetail.lib.${name}`, "CLK", "", checksum);

export const recordMiniBrand = (name: string, itemId: unknown) =>
  record(`/lumeriadetail.lib.${name}`, "EXP", `type=miniapp_brand&itemId=${itemId}`);
