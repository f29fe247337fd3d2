import { unchangingUrls } from "../../../build/digests.ts";
import { assetsHost, dailyAssetsHost } from "../../../src/shared/settings/cdn.ts";
import { decodeSafely } from "../../../src/shared/urls/query.ts";
import {
  json,
  type Marketplace,
  type Service,
  type ServiceRequest,
  type ServiceResponse,
} from "../../server/api.ts";

const host = [assetsHost, dailyAssetsHost];
const sourceMapFolder = "/-/source-map";

/** The built scripts and modules, singly or as combos: `<folder>/??a.js,b.js` is the files joined in order. */
export const service: Service = {
  routes: [
    { host, path: "/*", handle: serveFiles },
    { host, path: `${sourceMapFolder}/*`, handle: serveSourceMap },
  ],
};

async function serveFiles(
  { url }: ServiceRequest,
  { content, localNames }: Marketplace,
): Promise<ServiceResponse> {
  const paths = parsePaths(url.pathname + url.search);
  const files = await content.files(paths);
  // An old digest gets today's content, which no cache may keep for it.
  const isUnchanging =
    !localNames && unchangingUrls.test(url.pathname + url.search) && (await content.areCurrent(paths));
  const found = files.filter((file) => file !== undefined);
  const missing = paths.filter((_, index) => files[index] === undefined);
  // Without its asterisks, a path can't end the comment.
  const comments = missing.map((path) => `/* not found: ${path.replace(/\*/g, "")} */\n`);
  return {
    ...(found.length ? { type: paths[0]?.endsWith(".css") ? "css" : "js" } : { status: 404 }),
    body: comments.join("") + found.join("\n"),
    verbatim: true,
    cache: !missing.length && !localNames && (isUnchanging || "minutes"),
    headers: {
      "access-control-allow-origin": "*",
      // A developer's reload shows the newest.
      ...(localNames && { "cache-control": "no-cache" }),
      // A header, since a combo has one map for all its files. The comments above would shift its lines.
      ...(!missing.length && { sourcemap: sourceMapFolder + url.pathname + url.search }),
    },
  };
}

async function serveSourceMap({ url }: ServiceRequest, { content }: Marketplace) {
  const paths = parsePaths(url.pathname.slice(sourceMapFolder.length) + url.search);
  return json(await content.sourceMap(paths), { verbatim: true });
}

/** The files that a URL names, without the version tag behind them ("?t=12.js"). */
function parsePaths(pathAndQuery: string) {
  const [folder = "", combo] = decodeSafely(pathAndQuery.slice(1)).split("??");
  const withoutTag = (path: string) => path.replace(/\?.*/, "");
  if (combo === undefined) return [withoutTag(folder)];
  return withoutTag(combo)
    .split(",")
    .map((path) => folder + path);
}
