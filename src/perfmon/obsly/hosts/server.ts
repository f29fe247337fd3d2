import { globalScope } from "../../../shared/runtime";
import { randomUuid } from "../../../shared/values/random-ids";
import type { HostAdapter } from "./adapter";

/** Lets a page's code run while it is rendered on a server, and reports nothing. */
export const createServerAdapter = (): HostAdapter => ({
  env: "nodejs",
  root: globalScope,
  isHttps: false,
  getWid: randomUuid,
  send() {},
  bindUnloadEvent() {},
});
