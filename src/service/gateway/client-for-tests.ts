import { vi } from "vitest";
import { type Build, mainBuild } from "./builds";
import { installGateway } from "./client";
import type { GatewayRequest } from "./types";

type Answer = unknown | ((request: GatewayRequest) => unknown);

export const success = { ret: ["SUCCESS::调用成功"] };

/**
 * A client whose plain-web requests never leave: they get these answers, one after the other, the last one
 * for good. A text makes the request fail.
 */
export function clientWith(answers: Answer[], build: Build = mainBuild) {
  const gatx = installGateway(build);
  const send = vi.fn(async function (this: GatewayRequest, fail: (reason: string) => void) {
    await new Promise((resolve) => setTimeout(resolve));
    const next = answers.length > 1 ? answers.shift() : answers[0];
    const answer = typeof next === "function" ? next(this) : next;
    if (typeof answer === "string") {
      fail(answer);
      return new Promise<void>(() => {});
    }
    // Answers are written to, and each send gets one of its own.
    this.options.results = [structuredClone(answer)];
  });
  Object.assign(gatx.CLASS.prototype, { __requestJSONP: send, __requestJSON: send });
  return { gatx, send };
}

/** Makes the browser name itself otherwise, until the test has ended. */
export function asBrowser(userAgent: string) {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
}
