/*
 * Serves the drawings under the name "chimeo", video files from a folder beside this module, and
 * plain pages for the link targets. A video request is first checked against the folder's listing,
 * then read whole and cut to the requested range.
 */
import { readdirSync } from "node:fs";
import { readFile } from "node:fs/promises";
import {
  chimeoDeveloperUrl,
  chimeoHelpHost,
  chimeoMarketHost,
  chimeoOpenPlatformHost,
  chimeoPagesHost,
  chimeoRegistrationHost,
  chimeoSiteHost,
  videoHost,
} from "../../../src/shared/settings/content-pages.ts";
import { plainPage } from "../../fixtures/plain-page.ts";
import type { Route, Service, ServiceRequest, ServiceResponse } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { drawings } from "./drawings.ts";

/**
 * The slash at the end matters: without it, a file name would resolve beside the folder and not
 * inside it.
 */
const videoFolder = new URL("./videos/", import.meta.url);

/** Safari plays a video only from a server that serves byte ranges. */
async function video({
  params: { file = "" },
  headers,
}: ServiceRequest): Promise<ServiceResponse | undefined> {
  // The folder is listed again on each request, so a video added while the server runs is found.
  // Names not in the listing get no answer here.
  if (!readdirSync(videoFolder).includes(file)) return undefined;
  const bytes = await readFile(new URL(file, videoFolder));
  const response = { type: "video/mp4", cache: true, body: bytes };
  // Matches one range with a given start. Other forms, such as "bytes=-500" or several ranges,
  // leave first undefined and get the whole file; a start of "0" passes, being a non-empty string.
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? "") ?? [];
  if (!first) return response;
  // Both ends of a range are inclusive, while subarray excludes its end, hence the + 1 below. For
  // 1000 bytes, "bytes=200-" gives end 999 and a body of 800 bytes.
  const end = Math.min(Number(last || Infinity), bytes.length - 1);
  const range = { "content-range": `bytes ${first}-${end}/${bytes.length}` };
  return { ...response, status: 206, headers: range, body: bytes.subarray(Number(first), end + 1) };
}

const destination = (host: string, path: string, title: string): Route => ({
  host,
  path,
  // The address is passed on without its query.
  handle: ({ url }) => plainPage(title, url.host + url.pathname),
});

/** The official page's images and videos, and the pages at which its links end. */
export const service: Service = {
  routes: [
    imageRoute("chimeo", drawings),
    { host: videoHost, path: "/chimeo/:file", handle: video },
    destination(chimeoSiteHost, "/d/", "下载 Chimeo"),
    destination(chimeoSiteHost, "/*", "Chimeo"),
    destination(chimeoPagesHost, "/wow/chimeo/act/:page", "Chimeo 专题"),
    destination(chimeoRegistrationHost, "/register_h5_new.htm", "注册 Chimeo"),
    destination(chimeoMarketHost, "/*", "Chimeo 应用市场"),
    destination(chimeoOpenPlatformHost, "/*", "Chimeo 开放平台"),
    destination(chimeoHelpHost, "/*", "Chimeo 帮助中心"),
    destination(new URL(`https:${chimeoDeveloperUrl}`).host, "/*", "Chimeo 信息技术有限公司"),
  ],
};
