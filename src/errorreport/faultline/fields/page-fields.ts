import { readDecodedCookie } from "../../../shared/cookies";
import { metaContent } from "../../../shared/meta-tags";
import { connection } from "../../../shared/reporting/connection";
import { quietly } from "../core/debug";
import { getSDKVersion, store } from "../core/page-state";
import { headlessType } from "./headless-type";

const pageIdLength = 32;

const visitorFields = () => ({
  // Frames may not be allowed to read cookies, and some pages overwrite `screen`.
  nick: quietly(() => ["dnk", "_nk_", "_w_vndq_nick", "lgc"].map(readDecodedCookie).find(Boolean)),
  screen: quietly(() => `${screen.width}x${screen.height}`),
  ua: navigator.userAgent,
  orientation: ["portrait", "landscape", "portrait"][Math.abs(window.orientation / 90)],
  browzobid: getMetaContentByName("obsly-bid"),
});

/** What is the same in all records of a page, in the order in which it is sent. */
export const pageFields = () => ({
  ...visitorFields(),
  grey: releaseValue("def-grey", "grey"),
  releaseVersion: releaseValue("release-info", "version"),
  releaseAppId: releaseValue("release-info", "app-id"),
  headlessType: headlessType(),
  _version_: getSDKVersion(),
  referrer: getReferrer(),
  rtt: connection().rtt,
  downlink: connection().downlink,
  _v_type_: "overwrite",
  uniqId: createPageId(),
  timeOrigin: store.timeOrigin,
});

/** The same before 5.6, where the parts of the meta count by their position, whatever their keys. */
export function olderPageFields() {
  const [grey, contentVersion] = getMetaContentByName("def-grey")
    .split(",")
    .map((part) => part.slice(part.indexOf("=") + 1));
  return {
    ...visitorFields(),
    grey,
    contentVersion,
    _version_: getSDKVersion(),
    rtt: connection().rtt,
    _v_type_: "overwrite",
    downlink: connection().downlink,
    uniqId: createPageId(),
    timeOrigin: store.timeOrigin,
  };
}

/** Without its query. */
const getReferrer = () => document.referrer.split("?")[0];

function getMetaContentByName(name: string) {
  return metaContent(name) ?? "";
}

/** Release metas hold `key=value` parts; a single part without "=" is `grey`, the staged-rollout flag. */
function releaseValue(meta: string, key: string) {
  const content = getMetaContentByName(meta);
  if (key === "grey" && !/[=,]/.test(content)) return content;
  return new RegExp(`(^|,)${key}=([^,]*)`).exec(content)?.[2];
}

/** Unique to one visit of a page: the time and random digits, in base 32. */
function createPageId() {
  let id = `j${Date.now().toString(32)}`;
  while (id.length < pageIdLength) id += Math.random().toString(32).slice(2) || 0;
  return id.slice(0, pageIdLength);
}
