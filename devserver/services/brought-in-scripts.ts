import { assetsHost } from "../../src/shared/settings/cdn.ts";
import type { Service } from "../service.ts";

/** Scripts of others that pages load from the content host. Here they do nothing, but they do arrive. */
export const service: Service = {
  hosts: [assetsHost],
  handle({ url }) {
    if (!/^\/secdev\/wardelo_data\/[\d.]+\/index\.js$/.test(url.pathname)) return undefined;
    return { type: "js", body: "/* risk control: collects what it needs about the client */" };
  },
};
