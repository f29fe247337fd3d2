/*
 * Serves the quality alliance's page with its images, films and service list. The page is
 * described as data, while the other URLs have routes of their own.
 */
import { readFile } from "node:fs/promises";
import {
  alliancePagePath,
  merchantVideoHost,
  serviceMarketHost,
} from "../../../src/shared/settings/merchant.ts";
import { plainPage } from "../../fixtures/plain-page.ts";
import type { Service, ServiceRequest, ServiceResponse } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { allianceDrawings } from "./drawings.ts";
import { describeSite, siteData } from "./page-data.ts";

/** The quality alliance's page on the service market, and what it links to. */
export const service: Service = {
  dataPages: [
    {
      host: serviceMarketHost,
      path: alliancePagePath,
      pageKind: "component",
      // Called without arguments, so that the page gets the default `siteData` whatever the caller
      // passes.
      describe: () => describeSite(),
    },
  ],
  routes: [
    imageRoute("alliance", allianceDrawings),
    { host: merchantVideoHost, path: "/merchant/:name", handle: sendFilm },
    { host: serviceMarketHost, path: "/ser/list.htm", handle: listServices },
    { host: serviceMarketHost, path: "/wow/service-market/act/isv", handle: () => plainPage("服务商入驻") },
  ],
};

function listServices({ query }: ServiceRequest) {
  // Without `cat_map_id` the ending is "", which every URL has, so all services are listed.
  const services = siteData.quality.filter(({ url }) => url.endsWith(query.cat_map_id ?? ""));
  return plainPage("品质服务", ...services.map(({ title, desc }) => `${title}：${desc}`));
}

/** One short film under every name. Players can't seek in a file that doesn't come in ranges. */
async function sendFilm({ headers }: ServiceRequest): Promise<ServiceResponse> {
  const film = await readFile(new URL("./film.webm", import.meta.url));
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? "") ?? [];
  // `first` is a string, so "0" counts as given. Headers of another form, such as "bytes=-500",
  // get the whole film.
  if (!first) return { type: "video/webm", body: film };
  // The header's last byte is included, but the end of `subarray` is not: "bytes=0-99" becomes
  // `subarray(0, 100)`, which is 100 bytes.
  const body = film.subarray(Number(first), last ? Number(last) + 1 : undefined);
  // The end is worked out from the body, because `subarray` stops at the film's end even if more
  // was asked for.
  const range = `bytes ${first}-${Number(first) + body.length - 1}/${film.length}`;
  return { status: 206, type: "video/webm", body, headers: { "content-range": range } };
}
