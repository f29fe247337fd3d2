import { readDecodedCookie } from "../../shared/cookies";
import { automationMark } from "./automation-mark";
import { build, store } from "./page-state";
import { quietly } from "./quietly";

/** What is the same in all records of a page, in the order in which it is sent. */
export const pageFields = () => ({
  // Frames may not be allowed to read cookies, and pages have a `screen` of their own.
  nick: quietly(() => ["dnk", "_nk_", "_w_vndq_nick", "lgc"].map(readDecodedCookie).find(Boolean)),
  screen: quietly(() => `${screen.width}x${screen.height}`),
  ua: navigator.userAgent,
  orientation: ["portrait", "landscape", "portrait"][Math.abs(window.orientation / 90)],
  browzobid: metaContent("obsly-bid"),
  grey: releaseValue("def-grey", "grey"),
  releaseVersion: releaseValue("release-info", "version"),
  releaseAppId: releaseValue("release-info", "app-id"),
  headlessType: automationMark(),
  _version_: build.version,
  referrer: document.referrer.split("?")[0],
  rtt: connection().rtt,
  downlink: connection().downlink,
  _v_type_: "overwrite",
  uniqId: createPageId(),
  timeOrigin: store.timeOrigin,
});

/** What the browser tells of the network; some don't. */
export const connection = () => (navigator as any).connection || {};

function metaContent(name: string) {
  const meta = document.querySelector<HTMLMetaElement>(`meta[name="${name}"]`);
  return meta ? meta.content : "";
}

/** Metas of a release hold `key=value` parts; a single part without "=" is the grey value. */
function releaseValue(meta: string, key: string) {
  const content = metaContent(meta);
  if (key === "grey" && !/[=,]/.test(content)) return content;
  return (new RegExp(`(^|,)${key}=([^,]*)`).exec(content) || [])[2];
}

/** 32 characters that tell one visit of a page from all others. */
function createPageId() {
  let id = `j${Date.now().toString(32)}`;
  while (id.length < 32) id += Math.random().toString(32).slice(2) || 0;
  return id.slice(0, 32);
}
