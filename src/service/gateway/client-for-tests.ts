import { vi } from "vitest";
import { type Build, mainBuild } from "./builds";
import { installGateway } from "./client";
import type { ClientRequest } from "./types";

export const success = { ret: ["SUCCESS::调用成功"] };

/**
 * A client whose H5 requests never leave: they get these responses in order, the last one from then on. A
 * string makes the request fail; a function is called with the request and returns its response. Promises are awaited.
 */
export function clientWith(responses: unknown[], build: Build = mainBuild) {
  const gatx = installGateway(build);
  const send = vi.fn(async function (this: ClientRequest, fail: (reason: string) => void) {
    await new Promise((resolve) => setTimeout(resolve));
    const next = responses.length > 1 ? responses.shift() : responses[0];
    const response: unknown = await (typeof next === "function" ? next(this) : next);
    if (typeof response === "string") {
      fail(response);
      return new Promise<void>(() => {});
    }
    // The client writes to responses, so each attempt gets a copy.
    this.options.results = [structuredClone(response)];
  });
  Object.assign(gatx.CLASS.prototype, { __requestJSONP: send, __requestJSON: send });
  return { gatx, send };
}

/** Stubs the user agent until mocks are restored. */
export function asBrowser(userAgent: string) {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
}
