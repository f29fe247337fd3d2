import { afterEach, beforeEach, expect, test, vi } from "vitest";
import {
  asBrowser,
  clientWith,
  needsLogin,
  postFrom,
  robotRefusal,
  success,
  visitorWho,
  withLogin,
} from "./client-for-tests";
import type { GatewayRequest } from "./types";

const lost = "TIMEOUT::接口超时";
const unclear = { ret: [lost], retJson: -1 };
const noToken = { ret: ["FAIL_SYS_TOKEN_EXOIRED::令牌过期"] };
/** The container says that it has sent nothing. */
const noHandler = { ret: ["HY_NO_HANDLER"] };
/** It doesn't know whether the gateway has got it. */
const lineLost = { ret: ["HY_FAILED"] };

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  window.lib = undefined;
});

/** A client for a visitor who passes each robot check and each sign-in. */
function openClient(byContainer: unknown[], byH5: unknown[]) {
  asBrowser(byContainer.length ? "Chrome Breezel/8.5" : "Chrome");
  const { build, overlay } = visitorWho(({ frame }) => postFrom(frame, '{"sm":"proof"}'));
  vi.mocked(overlay.hide).mockImplementation(() => {});
  const callContainer = vi.fn((...args: unknown[]) => {
    const onDone = args[3] as (response: unknown) => void;
    setTimeout(onDone, 0, structuredClone(byContainer.shift()));
  });
  // Tests run in a frame, which would use H5.
  const client = clientWith(byH5, { ...build, framesUseH5: undefined });
  Object.assign(window.lib!, { breezel: { isAvailable: true, call: callContainer } });
  withLogin(() => Promise.resolve("SUCCESS"));
  const sends = () => callContainer.mock.calls.length + client.send.mock.calls.length;
  return { gatx: client.gatx, sends };
}

test.each<[string, unknown[], unknown[]]>([
  ["no refusal", [], []],
  ["an old token", [], [noToken]],
  ["a robot check", [], [robotRefusal]],
  ["a sign-in", [], [needsLogin]],
  ["robot check, old token", [], [robotRefusal, noToken]],
  ["old token, robot check", [], [noToken, robotRefusal]],
  ["sign-in, old token", [], [needsLogin, noToken]],
  ["old token, sign-in", [], [noToken, needsLogin]],
  ["sign-in, robot check", [], [needsLogin, robotRefusal]],
  ["robot check, sign-in, old token", [], [robotRefusal, needsLogin, noToken]],
  ["old token, sign-in, robot check, old token", [], [noToken, needsLogin, robotRefusal, noToken]],
  ["a bridge without a handler", [noHandler], []],
  ["the same, old token, robot check", [noHandler], [noToken, robotRefusal]],
  ["robot check over a bridge, which then lacks its handler", [robotRefusal, noHandler], [noToken]],
])("%s, then the response is lost: a request goes out no further time", async (_, byContainer, refusals) => {
  const attempts = byContainer.length + refusals.length + 1;
  const params = { api: "a.b", needLogin: true, forceAntiCreep: true };
  const write = openClient([...byContainer], [...refusals, lost, success]);
  await expect(write.gatx.request({ ...params, type: "POST" })).rejects.toEqual(unclear);
  expect(write.sends()).toBe(attempts);

  // A read that was refused before has an answer, and keeps it.
  const read = openClient([...byContainer], [...refusals, lost, success]);
  const refusal = refusals.at(-1) ?? byContainer.at(-1) ?? unclear;
  await expect(read.gatx.request(params)).rejects.toMatchObject(refusal as object);
  expect(read.sends()).toBe(attempts);
});

test("a write that an app has lost on its way isn't sent again, a read is", async () => {
  const params = { api: "a.b", forceAntiCreep: true, ecode: 1 };
  const write = openClient([robotRefusal, lineLost], [success]);
  await expect(write.gatx.request({ ...params, type: "POST" })).rejects.toEqual({ ...lineLost, retType: -1 });
  expect(write.sends()).toBe(2);
  const read = openClient([robotRefusal, lineLost], [success]);
  await expect(read.gatx.request(params)).resolves.toMatchObject(success);
});

test("a write that a page's own step has sent again, and lost, stays lost", async () => {
  const { gatx, sends } = openClient([], [noToken, lost, success]);
  gatx.middlewares.unshift(function (this: GatewayRequest, next) {
    return next().then(() =>
      this.__sequence([this.__processToken, this.__processRequestUrl, this.__processRequest]),
    );
  });
  await expect(gatx.request({ api: "a.b", type: "POST" })).rejects.toEqual(unclear);
  expect(sends()).toBe(2);
});

test.each([
  ["sign-in", needsLogin],
  ["robot check", robotRefusal],
])(
  "a page's own step that stands before ours doesn't hear of a refusal that a %s remedies",
  async (_, refusal) => {
    const { gatx } = openClient([], [refusal, success]);
    const heard = new Set<unknown>();
    gatx.middlewares.unshift(function (next) {
      return next().then(() => heard.add(String(this.options.retJson!.ret)));
    });
    await gatx.loginRequest({ api: "a.b" });
    expect([...heard]).toEqual(success.ret);
  },
);

test("what a page's own step has sent again without the other steps is signed in for all the same", async () => {
  const { gatx, sends } = openClient([], [{ ret: ["FAIL_BIZ::x"] }, needsLogin, success]);
  gatx.middlewares.push(function (next) {
    return next().then(() => {
      if (!String(this.options.retJson!.ret).includes("FAIL_BIZ")) return;
      return this.__sequence([this.__processToken, this.__processRequestUrl, this.__processRequest]);
    });
  });
  await expect(gatx.loginRequest({ api: "a.b" })).resolves.toMatchObject(success);
  expect(sends()).toBe(3);
});

test("a token that is refused within a page's own step counts once", async () => {
  const { gatx, sends } = openClient([], [{ ret: ["FAIL_BIZ::x"] }, noToken]);
  gatx.middlewares.push(function (next) {
    return next().then(() => {
      if (!String(this.options.retJson!.ret).includes("FAIL_BIZ")) return;
      return this.__sequence([this.__processToken, this.__processRequestUrl, this.__processRequest]);
    });
  });
  await expect(gatx.request({ api: "a.b" })).rejects.toMatchObject({ retType: 1 });
  expect(sends()).toBe(6);
});

test.each([
  ["passed, which then isn't needed", '{"sm":"proof"}', []],
  ["failed", "{cut", [robotRefusal.data.url]],
])("the flood check comes after a robot check that is %s", async (_, proof, pages) => {
  const visited: string[] = [];
  const stay = (event: NavigateEvent) => {
    visited.push(event.destination.url);
    event.preventDefault();
  };
  window.navigation.addEventListener("navigate", stay);
  const { build } = visitorWho(({ frame }) => postFrom(frame, proof));
  const both = { ...robotRefusal, ret: ["FAIL_SYS_USER_VALIDATE", ...robotRefusal.ret] };
  const { gatx } = clientWith([both, success], build);
  await gatx.antiFloodRequest({ api: "a.b" }).catch(() => {});
  window.navigation.removeEventListener("navigate", stay);
  expect(visited).toEqual(pages);
});
