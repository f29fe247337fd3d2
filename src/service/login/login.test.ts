import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { asBrowser, clientWith, success } from "../gateway/client-for-tests";
import { installLogin } from "./install-login";
import { nickFromCookies } from "./nick";
import { accountSite } from "./site";

const phone = "Mozilla/5.0 (iPhone) Mobile";
const marketplaceApp = `${phone} OrvqApp(VNDQ/10.3.0) Breezel/8.5.0`;
const otherApp = `${phone} OrvqApp(LMR/9.1.0) Breezel/8.5.0`;

/** Where the page would have gone. */
const visited: string[] = [];
const stay = (event: NavigateEvent) => {
  visited.push(event.destination.url.replace(location.origin, ""));
  event.preventDefault();
};

beforeEach(() => {
  window.navigation.addEventListener("navigate", stay);
  window.lib = undefined;
  visited.length = 0;
});
afterEach(() => {
  window.navigation.removeEventListener("navigate", stay);
  document.querySelector(".J_MIDDLEWARE_FRAME_WIDGET")?.remove();
  window.Breezel = undefined;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function loginIn(userAgent: string, nativeSignIn: Parameters<typeof installLogin>[0] = "url") {
  asBrowser(userAgent);
  installLogin(nativeSignIn);
  return window.lib!.login!;
}

test.each([
  ["wapa.vendaro.com", "vendaro.com", "wapa"],
  ["www.M.vendaro.com", "vendaro.com", "m"],
  ["www.vendaro.com", "vendaro.com", "m"],
  ["vendaro.com", "vendaro.com", "m"],
  ["x.vendaro-test.com", "vendaro-test.com", "waptest"],
  ["pages.lumeria.com", "vendaro.com", "m"],
])("visitors of %s sign in at %s, %s", (host, mainDomain, subDomain) => {
  expect(accountSite(host)).toEqual({ mainDomain, subDomain });
});

test.each([
  ["_w_vndq_nick=%E5%95%86; _nk_=x", "商"],
  ["_w_vndq_nick=null; _nk_=%u5546\\u54C1%3Cb%3E; sn=y", "商品&lt;b&gt;"],
  ["_nk_=null; snk=x", ""],
  ["_nk_=null; snk=x; sn=y", "y"],
  ["snk=%5Cu5546", "商"],
  ["sn=%C4%E3", "%C4%E3"],
  ["", ""],
])("the cookies %j give the nick %j", (cookies, nick) => {
  vi.spyOn(document, "cookie", "get").mockReturnValue(cookies);
  expect(nickFromCookies()).toBe(nick);
});

test("URLs of the account service", () => {
  const login = loginIn(phone);
  expect(login.generateUrl("login", { redirectURL: "http://x/?a=1" })).toBe(
    "//login.m.vendaro.com/login.htm?redirectURL=http%3A%2F%2Fx%2F%3Fa%3D1",
  );
  login.config.loginUrlParams = { from: "a b" };
  expect(login.generateUrl("logout")).toBe("//login.m.vendaro.com/logout.htm?from=a%20b");
  expect(login.generateUrl("login", { x: "1" })).toBe("//login.m.vendaro.com/login.htm?x=1&from=a%20b");
});

test("without a callback the page leaves", () => {
  const login = loginIn(phone);
  login.goLogin("http://back/");
  login.goLogout({ redirectUrl: "http://back/", replace: true });
  const back = "redirectURL=http%3A%2F%2Fback%2F";
  expect(visited).toEqual([
    `http://login.m.vendaro.com/login.htm?${back}`,
    `http://login.m.vendaro.com/logout.htm?${back}`,
  ]);
});

test("the marketplace's app intercepts the URL and calls back once", async () => {
  const login = loginIn(marketplaceApp);
  for (const [text, outcome] of [
    ["x:SUCCESS", "SUCCESS"],
    ["x:CANCEL", "CANCEL"],
    ["x", "FAILURE"],
  ]) {
    const result = login.goLoginAsync().catch((outcome) => outcome);
    window.bzqLoginCallback!(text);
    expect(await result).toBe(outcome);
    expect(window).not.toHaveProperty("bzqLoginCallback");
  }
  const callback = vi.fn();
  login.goLogoutAsync(callback);
  window.bzqLoginCallback!("x:SUCCESS");
  expect(callback).toHaveBeenCalledWith("SUCCESS");
  expect(visited.pop()).toBe("http://login.m.vendaro.com/logout.htm?bzqLoginCallback=bzqLoginCallback");
});

test.each([
  ["that was given up without a word serves nobody any more", 5000, ["SUCCESS"]],
  ["serves both halves of a double tap", 300, ["for the cart: SUCCESS", "SUCCESS"]],
])("an app's sign-in %s", async (_, pauseMs, outcomes) => {
  vi.useFakeTimers({ toFake: ["Date"] });
  const login = loginIn(marketplaceApp);
  const served: string[] = [];
  login.goLoginAsync((outcome) => served.push(`for the cart: ${outcome}`));
  vi.setSystemTime(Date.now() + pauseMs);
  window.dispatchEvent(new PointerEvent("pointerdown"));
  login.goLoginAsync((outcome) => served.push(outcome));
  window.bzqLoginCallback!("x:SUCCESS");
  expect(served).toEqual(outcomes);
});

test("what comes late of a sign-in that was given up leaves the next one alone", () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  const login = loginIn(otherApp, "bridge");
  const call = vi.fn();
  window.Breezel = { isAvailable: true, call };
  const served: string[] = [];
  login.goLoginAsync(() => served.push("for the cart"));
  vi.setSystemTime(Date.now() + 5000);
  window.dispatchEvent(new PointerEvent("pointerdown"));
  login.goLoginAsync(() => served.push("for a coupon"));
  for (const [, , , onSuccess] of call.mock.calls) onSuccess({});
  expect(served).toEqual(["for a coupon"]);
});

test("other apps of the group do that only on demand", () => {
  const login = loginIn(otherApp);
  login.goLoginAsync();
  login.goLoginAsync(true);
  expect(visited.map((url) => url.replace(/=.*/, ""))).toEqual([
    "http://login.m.vendaro.com/login.htm?redirectURL",
    "http://login.m.vendaro.com/login.htm?bzqLoginCallback",
  ]);
});

const popup = () => document.querySelector(".J_MIDDLEWARE_FRAME_WIDGET");
const postFromEndPage = (content: string, origin = "http://h5.m.vendaro.com", type = "child") =>
  window.dispatchEvent(new MessageEvent("message", { origin, data: { type, content } }));

test("a browser gets a popup, which listens only to its own end page", async () => {
  const login = loginIn(phone);
  const callback = vi.fn();
  const outcome = login.goLoginAsync(callback);
  const url = new URL(popup()!.querySelector("iframe")!.src);
  expect([url.origin, url.searchParams.get("ttid"), url.searchParams.get("redirectURL")]).toEqual([
    "http://login.m.vendaro.com",
    "h5@iframe",
    `http://h5.m.vendaro.com/other/loginend.html?origin=http%3A%2F%2F${location.hostname}`,
  ]);
  expect(popup()!.textContent).toContain("您需要登录才能继续访问");

  postFromEndPage("SUCCESS", "http://evil.com");
  postFromEndPage("SUCCESS", undefined, "other");
  expect(callback).not.toHaveBeenCalled();
  postFromEndPage("FAILURE");
  expect(popup()).not.toBeNull();
  postFromEndPage("x:SUCCESS");
  expect(popup()).toBeNull();
  postFromEndPage("SUCCESS");
  expect(callback.mock.calls).toEqual([["FAILURE"], ["SUCCESS"]]);
  await expect(outcome).rejects.toBe("FAILURE");
});

test("whoever this site knows after the popup has failed stays on the page", async () => {
  vi.useFakeTimers();
  const outcome = loginIn(phone).goLoginAsync();
  vi.spyOn(document, "cookie", "get").mockReturnValue("sn=x");
  postFromEndPage("FAILURE");
  await expect(outcome).resolves.toBe("SUCCESS");
  await vi.runAllTimersAsync();
  expect(visited).toEqual([]);
});

test("closing the popup cancels", async () => {
  const outcome = loginIn(phone).goLoginAsync(true);
  popup()!.querySelector("button")!.click();
  await expect(outcome).rejects.toBe("CANCEL");
  expect(popup()).toBeNull();
});

test("the form that signs in over the bridge", async () => {
  const login = loginIn(otherApp, "bridge");
  const call = vi.fn();
  window.Breezel = { isAvailable: true, call };
  const respondWith = (respond: (success: Function, failure: Function) => void) =>
    call.mockImplementationOnce((_plugin, _method, _options, success, failure) => respond(success, failure));

  respondWith((success) => success({}));
  await expect(login.goLoginAsync()).resolves.toBe("SUCCESS");
  expect(call.mock.lastCall!.slice(0, 3)).toEqual(["aluBZQJSBridge", "sdkLogin", { forceNative: true }]);
  respondWith((_, failure) => failure({ ret: ["HY_FAILED"] }));
  await expect(login.goLoginAsync()).rejects.toBe("CANCEL");
  expect(visited).toEqual([]);

  respondWith((_, failure) => failure({ ret: "HY_NO_HANDLER" }));
  const callback = vi.fn();
  login.goLoginAsync(callback);
  login.goLoginAsync(callback, false);
  login.goLogoutAsync(callback, true);
  window.Breezel = undefined;
  login.goLoginAsync(callback);
  expect(visited.map((url) => /log\w+\.htm/.exec(url)![0])).toEqual([
    "login.htm",
    "login.htm",
    "logout.htm",
    "login.htm",
  ]);
  expect([callback.mock.calls.length, call.mock.calls.length]).toEqual([0, 3]);
});

test("the gateway knows who is signed in", async () => {
  const nick = { ...success, data: { nick: "小王" } };
  const unknown = { ret: ["FAIL_SYS_ERROR::x"] };
  const { send } = clientWith([nick, { ret: ["FAIL_SYS_SESSION_EXPIRED::请先登录"] }, unknown]);
  const { gatx } = window.lib!;
  const login = loginIn(phone);
  window.lib!.gatx = gatx;
  const callback = vi.fn();
  await expect(login.getUserNickAsync(callback)).resolves.toBe("小王");
  await expect(login.getUserNickAsync(callback)).rejects.toBeUndefined();
  await expect(login.getUserNickAsync(callback)).rejects.toBeUndefined();
  expect(callback.mock.calls).toEqual([["小王"], [""], [undefined]]);
  expect(send.mock.contexts[0]!.params).toMatchObject({ ecode: 1, sessionOption: "AutoLoginOnly" });
});

test("without a gateway client the cookies count", async () => {
  const login = loginIn(phone);
  vi.spyOn(document, "cookie", "get").mockReturnValue("sn=x");
  expect([login.isLogin(), login.getUserNick()]).toEqual([true, "x"]);
  await expect(login.isLoginAsync()).resolves.toEqual({ data: { nick: "x" } });
});

test("the promise settles also when the callback beside it throws", async () => {
  // The error reaches the page's error handling in a later task, which doesn't come here.
  vi.useFakeTimers();
  const login = loginIn(phone);
  vi.spyOn(document, "cookie", "get").mockReturnValue("sn=x");
  const callback = () => {
    throw new Error("the page's own");
  };
  await expect(login.isLoginAsync(callback)).resolves.toEqual({ data: { nick: "x" } });
  await expect(login.getUserNickAsync(callback)).resolves.toBe("x");
  const outcome = login.goLoginAsync(callback);
  postFromEndPage("x:SUCCESS");
  await expect(outcome).resolves.toBe("SUCCESS");
});
