import { assetsHost, dailyAssetsHost } from "../../src/shared/settings.ts";
import type { Answer, Service } from "../service.ts";

/** Single files and combos: `<folder>/??a.js,b.js` answers the files joined in order. */
export const service: Service = {
  hosts: [assetsHost, dailyAssetsHost],
  async handle({ url }, { content, localNames }) {
    const address = decodeURIComponent(url.pathname + url.search).slice(1);
    const [folder, list] = address.split("??");
    const paths =
      list === undefined
        ? [cutTag(address)]
        : cutTag(list)
            .split(",")
            .map((path) => folder + path);
    const files = await Promise.all(paths.map((path) => content.file(path)));
    const missing = paths.filter((_, index) => files[index] === undefined);
    const isStyle = paths[0]!.endsWith(".css");
    if (missing.length === paths.length) return notFound(missing);
    const notes = missing.map((path) => `/* not found: ${path} */\n`);
    return {
      type: isStyle ? "css" : "js",
      body: notes.join("") + files.filter((file) => file !== undefined).join("\n"),
      asIs: true,
      // Addresses carry a release, so a file is kept for good; a developer's reload brings the newest one.
      keep: !localNames,
      headers: { "access-control-allow-origin": "*", ...(localNames && { "cache-control": "no-cache" }) },
    };
  },
};

function cutTag(path: string) {
  return path.replace(/\?.*/, "");
}

function notFound(paths: string[]): Answer {
  return {
    status: 404,
    type: "text",
    body: `not found: ${paths.join(", ")}`,
    headers: { "access-control-allow-origin": "*" },
  };
}
