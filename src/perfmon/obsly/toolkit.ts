/*
 * Gathers helpers from several modules into one object, which the reporter itself also uses for
 * meta tags, record types, field cutting and remote sampling. Most entries pass a shared function
 * on unchanged. The wrapped ones fix an argument, such as the older generation, so that callers
 * can't mix in another generation's rules.
 */
import { metaContent } from "../../shared/meta-tags";
import { stackFrames } from "../../shared/reporting/error-events";
import { atRate } from "../../shared/reporting/sampling";
import { joinPairs } from "../../shared/urls/query";
import { isObject, isPlainObject } from "../../shared/values/objects";
import { randomUuid } from "../../shared/values/random-ids";
import { nowInSeconds, sequenceNumber } from "../monitoring/collector-urls";
import { contentHash } from "../monitoring/content-hash";
import { olderGeneration, typeOf } from "../monitoring/generations";
import type { LogRecord } from "../monitoring/log-record";
import { cutCustomFields } from "../monitoring/page-owned-fields";
import { createRemoteSampling, type SamplingSource } from "../monitoring/remote-sampling";
import { isLeftToKernel } from "./hosts/web-views";
import { createLogger } from "./logger";

/** The reporter's helpers, for the plugins that pages write themselves. */
export const toolKit = {
  uuid: randomUuid,
  isObject,
  isPlainObject,
  isFunction: (value: unknown) => typeof value === "function",
  isString: (value: unknown) => typeof value === "string",
  isArray: Array.isArray,
  createLogger,
  extend: Object.assign,
  canReport: atRate,
  on: (target: EventTarget, type: string, listener: EventListener, once = false) =>
    target.addEventListener(type, listener, { once }),
  // Needs the same function object that `on` was given; an equal-looking new closure removes
  // nothing.
  off: (target: EventTarget, type: string, listener: EventListener) =>
    target.removeEventListener(type, listener),
  readMetas: () => ({
    bid: metaContent("obsly-bid"),
    cid: metaContent("obsly-cid"),
    rel: metaContent("obsly-rel"),
  }),
  // Looks up `Date.now` at each call, so a clock replaced later takes effect.
  now: () => Date.now(),
  nowInSeconds,
  sequenceNumber,
  typeOf: (category: unknown) => typeOf(category, olderGeneration),
  stackFrames,
  toJson: JSON.stringify,
  // Passes on just the first argument, whatever else a caller supplies.
  toQueryString: (values: object) => joinPairs(values),
  contentHash,
  isLeftToKernel,
  cutCustomFields: (record: LogRecord) => cutCustomFields(record, olderGeneration),
  createRemoteSampling: (source: SamplingSource) => createRemoteSampling(olderGeneration, source),
};
