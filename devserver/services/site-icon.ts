import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { root } from "../../build/paths.ts";
import type { Service } from "../service.ts";

/** The little picture in the browser's tab, which browsers ask of every site. */
export const service: Service = {
  hosts: ["*"],
  async handle({ url }) {
    if (url.pathname !== "/favicon.ico") return undefined;
    const body = await readFile(join(root, "devserver", "front-door", "icon.svg"), "utf8");
    return { type: "svg", body, keep: true };
  },
};
