import release from "release:@orvq/statora_universal/index";
import { cleanField } from "../../../shared/reporting/credential-removal";
import { secureScheme } from "../../../shared/settings/url-parts";
import { asRecord, asString } from "../../../shared/values/objects";
import { randomInt } from "../../../shared/values/random-ids";
import { encodeText } from "../../../shared/values/text-encoding";

export type Pair = [key: string, value: unknown];

/** How every log names its sender. */
export const senderFields = () => ({ jsver: "statora_universal", lver: release });

/** The pairs of `a=1&b=2`; nothing is decoded. */
export function paramsToObj(text: unknown) {
  const fields: Record<string, string> = {};
  for (const piece of (typeof text === "string" ? text : "").split("&")) {
    const [key, ...value] = piece.split("=");
    if (key) fields[key] = value.join("=");
  }
  return fields;
}

const joinPairs = (pairs: Pair[], encode?: boolean) =>
  pairs.map(([key, value]) => `${key}=${encode ? encodeText(value) : value}`).join("&");

/** Keys are never encoded. */
export const objToParams = (fields: unknown, encode?: boolean) =>
  joinPairs(Object.entries(asRecord(fields)), encode);

/** The query of a page view, without credentials. */
export const makeUrl = ({ preParams = [], endParams = [] }: { preParams?: Pair[]; endParams?: Pair[] }) =>
  `${joinPairs(preParams.map(clean), true)}&statora&${joinPairs(endParams.map(clean), true)}`;

const clean = ([key, value]: Pair): Pair => [key, cleanField(key, value)];

/** The last value of a query parameter, as it stands. */
export function getParamFromURL(url: unknown, name = "spm") {
  const [, query = ""] = asString(url).split("?");
  const pieces = query.split("&").filter((piece) => piece.startsWith(`${name}=`));
  return pieces.pop()?.slice(name.length + 1) ?? "";
}

/** A URL without its query; for a page of the native engine, that of its bundle. */
export function simplifyURL(url: unknown) {
  const text = asString(url);
  return (/_ntx_tpl=(.*?\.js|.*)/.exec(text)?.[1] ?? text).replace(/\?.*/, "");
}

export const getTallyxUrl = (host: string) => secureScheme + (/^\/\/\w/.test(host) ? host : `//${host}`);
export const getPVLogUrl = (host: string) => getTallyxUrl(host) + (/\w\.gif$/.test(host) ? "" : "/vx.gif");
export const getEtagUrl = (host: string) => `${getTallyxUrl(host)}/eg.js`;

/** Keeps caches from responding in the collector's place. */
export const makeCacheNum = () => randomInt(0, 2 ** 28 - 1).toString(16);

export const hostValidity = (text: unknown) =>
  typeof text === "string" && /^(\/\/)?(\w+\.)+\w+(\/\w+)*$/.test(text);

/** A host with the name of the file that takes page views. */
export const vhostValidity = (text: unknown) =>
  typeof text === "string" && /^(\/\/)?(\w+\.)+\w+(\/\w+)*\/\w+\.gif$/.test(text);
