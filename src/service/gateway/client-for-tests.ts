import { vi } from "vitest";
import { type Build, mainBuild } from "./builds";
import { installGateway } from "./client";
import type { Overlay } from "./overlay/overlay";
import type { ClientRequest } from "./types";

export const success = { ret: ["SUCCESS::调用成功"] };
export const needsLogin = { ret: ["FAIL_SYS_SESSION_EXPIRED::请先登录"] };
export const robotRefusal = {
  ret: ["RGV587_ERROR::SM::请完成验证"],
  data: { url: "http://verify.vendaro.com/" },
};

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

export function withLogin(goLoginAsync: () => Promise<unknown>) {
  const login = { goLoginAsync: vi.fn(goLoginAsync), goLogin: vi.fn() };
  Object.assign(window.lib!, { login });
  return login;
}

/** Stubs the verification page's overlay and the visitor in front of it. */
export function visitorWho(acts: (overlay: Overlay) => void) {
  const frame = document.createElement("iframe");
  document.body.append(frame);
  const target = document.createElement("div");
  const overlay = {
    frame,
    show: vi.fn(() => acts(overlay)),
    hide: vi.fn(() => frame.remove()),
    addEventListener: target.addEventListener.bind(target),
    removeEventListener: target.removeEventListener.bind(target),
  } as unknown as Overlay;
  Object.defineProperty(frame, "src", { value: robotRefusal.data.url });
  return { build: { ...mainBuild, verificationOverlay: () => overlay }, overlay, target };
}

export const postFrom = (frame: HTMLIFrameElement, content: unknown, more: MessageEventInit = {}) =>
  window.dispatchEvent(
    new MessageEvent("message", {
      data: JSON.stringify({ type: "child", content }),
      origin: "http://verify.vendaro.com",
      source: frame.contentWindow,
      ...more,
    }),
  );
