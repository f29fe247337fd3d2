import { decodeSafely } from "../../src/shared/query.ts";
import { assetsHost, dailyAssetsHost } from "../../src/shared/settings/cdn.ts";
import type { Service } from "../service.ts";

/** Single files and combos: `<folder>/??a.js,b.js` answers the files joined in order. */
export const service: Service = {
  hosts: [assetsHost, dailyAssetsHost],
  async handle({ url }, { content, localNames }) {
    const paths = readPaths(url.pathname.slice(1) + url.search);
    const files = await content.files(paths);
    const found = files.filter((file) => file !== undefined);
    const missing = paths.filter((_, index) => files[index] === undefined);
    const notes = missing.map((path) => `/* not found: ${path.replace(/\*/g, "")} */\n`);
    const isStyle = paths[0]!.endsWith(".css");
    return {
      ...(!found.length && { status: 404 }),
      type: found.length ? (isStyle ? "css" : "js") : "text",
      body: notes.join("") + found.join("\n"),
      asIs: true,
      // Addresses carry a release, so a file is kept for good; a developer's reload brings the newest one.
      keep: !missing.length && !localNames,
      headers: { "access-control-allow-origin": "*", ...(localNames && { "cache-control": "no-cache" }) },
    };
  },
};

/** The files that an address names, without the version tag behind them ("?t=12.js"). */
function readPaths(address: string) {
  const [folder = "", list] = decodeSafely(address).split("??");
  const cutTag = (path: string) => path.replace(/\?.*/, "");
  return list === undefined
    ? [cutTag(folder)]
    : cutTag(list)
        .split(",")
        .map((path) => folder + path);
}
