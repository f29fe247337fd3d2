// Stands on a page in place of the page logger, and loads the build and the version that this visitor is to get.
import { recordLater } from "../../platform/logger";
import { attempt } from "../../shared/guarded";
import { metaContent } from "../../shared/meta-tags";
import { encodeText } from "../../shared/values/text-encoding";
import { cdnOf } from "../common/cdn";
import { chooseBuild } from "./build-choice";
import { grey, util } from "./grey-publish";
import { pluginVersion } from "./release";
import { baseUrl, releaseOptions } from "./release-options";

declare global {
  interface Window {
    /** Set by the first copy of the loader on a page. */
    g_statora_grey_launched?: 1;
  }
}

function launch(script: Element | null) {
  const loadsLoggerItself = Array.from(document.scripts).some(({ src }) => src.includes("mlog/statora.js"));
  if (loadsLoggerItself || window.g_statora_grey_launched) return;
  window.g_statora_grey_launched = 1;

  const ownUrl = script?.getAttribute("src") ?? undefined;
  const nonce = script?.getAttribute("cspx") ?? "";
  const cdn = cdnOf(ownUrl);
  const release = () => attempt(() => loadRelease(cdn, ownUrl, nonce));
  const pinnedUrl = pinnedVersionUrl(cdn);
  if (pinnedUrl) util.addScript(pinnedUrl, undefined, release, nonce);
  else release();
}

/** A page can stay out of the release: it names a version by its digits, or a trial as "name@id". */
function pinnedVersionUrl(cdn: string) {
  const wanted = metaContent("statora-version") ?? "";
  if (/^\d+$/.test(wanted)) return `${baseUrl(cdn)}/mlog/statora/${wanted}.js`;
  const parts = wanted.split("@");
  return parts.length === 2 ? `${baseUrl(cdn)}/mlog/statora.js?id=${encodeText(parts[1])}` : undefined;
}

function loadRelease(cdn: string, ownUrl: string | undefined, nonce: string) {
  const tallyx = (window.tallyx ||= {});
  tallyx.statoraDebug = attempt(readDebugFlag) ?? true;
  const choice = chooseBuild(cdn, ownUrl);
  tallyx.statora_cplugin_ver = pluginVersion;
  tallyx.record ||= recordLater;
  tallyx.getCdnPath = () => cdn;
  grey.load(releaseOptions(tallyx, choice, cdn, nonce));
}

/** The URL switches debug mode on or off, for this page and those that follow. */
function readDebugFlag() {
  const given = /statoraDebug=(true|false)/.exec(location.href)?.[1];
  if (given) localStorage.setItem("statoraDebug", given);
  return localStorage.getItem("statoraDebug") === "true";
}

attempt(() => launch(document.currentScript));
