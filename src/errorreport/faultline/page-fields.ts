import { readDecodedCookie } from "../../shared/cookies";
import { automationMark } from "./automation-mark";
import { build, store } from "./page-state";
import { quietly } from "./quietly";

/** Fields of a record and how each is read. */
export type FieldTable = Record<string, () => unknown>;

/** The fields that all records of this page share. */
export const pageValues: Record<string, unknown> = {};

export function readFields(table: FieldTable) {
  const fields: Record<string, unknown> = {};
  for (const name of Object.keys(table)) fields[name] = quietly(table[name]!);
  return fields;
}

/** What is the same in all records of a page, in the order in which it is sent. */
export const pageFields: FieldTable = {
  nick: () => ["dnk", "_nk_", "_w_vndq_nick", "lgc"].map(readDecodedCookie).find(Boolean),
  screen: () => `${screen.width}x${screen.height}`,
  ua: () => navigator.userAgent,
  orientation: () => ["portrait", "landscape", "portrait"][Math.abs(window.orientation / 90)],
  browzobid: () => metaContent("obsly-bid"),
  grey: () => releaseValue("def-grey", "grey"),
  releaseVersion: () => releaseValue("release-info", "version"),
  releaseAppId: () => releaseValue("release-info", "app-id"),
  headlessType: automationMark,
  _version_: () => build.version,
  referrer: () => document.referrer.split("?")[0],
  rtt: () => store.rtt,
  downlink: () => store.downlink,
  _v_type_: () => "overwrite",
  uniqId: () => store.uniqId,
  timeOrigin: () => store.timeOrigin,
};

function metaContent(name: string) {
  const meta = document.querySelector<HTMLMetaElement>(`meta[name="${name}"]`);
  return meta ? meta.content : "";
}

/** Metas of a release hold `key=value` parts; a single part without "=" is the grey value. */
function releaseValue(meta: string, key: string) {
  const parts = metaContent(meta).split(",");
  if (parts.length === 1 && !parts[0]!.includes("=")) return key === "grey" ? parts[0] : undefined;
  return parts
    .map((part) => part.split("="))
    .reduce((found, [name, value = ""]) => (name === key ? value : found), "");
}
