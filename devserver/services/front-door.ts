/*
 * Serves the local start page and the small JSON interface behind it. A request is told apart by
 * its path, then by its method, and a path that isn't listed gets undefined. Records and faults
 * belong to the marketplace object that is passed in, so clearing or setting them here changes
 * what its other users see.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { root } from "../../build/paths.ts";
import { recordLine } from "../record-line.ts";
import type { Service } from "../service.ts";

const folder = join(root, "devserver", "front-door");

/** http://localhost:<port>/ lists the pages, shows what collectors receive and switches faults. */
export const service: Service = {
  hosts: ["localhost", "127.0.0.1"],
  async handle({ url, method, body }, marketplace) {
    const { records, faults, content } = marketplace;
    switch (url.pathname) {
      case "/":
        return { type: "html", body: await readFile(join(folder, "front-door.html"), "utf8") };
      case "/pages":
        return json(
          (await content.pages()).map(({ title, about, host, path }) => ({
            title,
            about,
            address: marketplace.address(host, path),
          })),
        );
      case "/records":
        // A DELETE goes on to the same answer as a read, so the caller gets the list as it stands
        // after the clearing.
        if (method === "DELETE") records.clear();
        // `from` is an offset: with five records, `from=3` returns the last two.
        return json(
          records.all
            .slice(Number(url.searchParams.get("from") ?? 0))
            .map((record) => ({ ...record, line: recordLine(record) })),
        );
      case "/faults":
        if (method === "POST") {
          const { where, fault } = JSON.parse(body);
          // A body with no `fault`, or with null, passes undefined on.
          faults.set(where, fault ?? undefined);
        }
        return json(faults.list);
    }
    return undefined;
  },
};

const json = (value: unknown) => ({ type: "json", body: JSON.stringify(value), asIs: true });
