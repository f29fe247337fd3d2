/*
 * Sends requests through a client with scripted gateway responses, to see how the sign-in, robot
 * check, script check and signer delay, repeat or end them. `clientWith` takes the responses in
 * the order of sending, and the last one also answers further sends; its `send` mock counts the
 * attempts. `visitorWho` makes a build with a mock overlay, on which the visitor acts as the
 * callback says, and `withLogin` provides the page's login. Later tests use real builds, whose
 * overlays are put into the document, and close the ones they open.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { readCookie } from "../../../shared/cookies";
import { mainBuild, moduleBuild, newerBuild, signerBuild } from "../builds";
import {
  asBrowser,
  clientWith,
  needsLogin,
  postFrom,
  robotRefusal,
  success,
  visitorWho,
  withLogin,
} from "../client-for-tests";
import type { Overlay } from "../overlay/overlay";

const params = (more = {}) => ({ api: "a.b", ...more });

// With "Chrome" in the user agent, the sign-in step doesn't take the browser for Safari, and
// overlays don't take it for a phone. Tests of those branches set their own.
beforeEach(() => {
  asBrowser("Chrome Safari");
});
// A proof left in the cookie would be tried by later requests that have `saveAntiCreepToken`, and
// would change their number of sends.
afterEach(() => {
  vi.restoreAllMocks();
  document.cookie = "_m_h5_smt=;max-age=0";
});

test("an expired session is only noted unless the request asks for a sign-in", async () => {
  const { gatx } = clientWith([needsLogin]);
  const login = withLogin(() => Promise.resolve());
  await expect(gatx.request(params())).rejects.toEqual({ ...needsLogin, retType: 2 });
  expect(login.goLoginAsync).not.toHaveBeenCalled();
});

// The first request needs one sign-in and two sends. The second gets the expired session four
// times, with three sign-ins in between, which makes four sign-ins and six sends in total.
test("a sign-in retries the request, but a session that never comes ends it after three", async () => {
  const { gatx, send } = clientWith([needsLogin, success, needsLogin]);
  const login = withLogin(() => Promise.resolve("SUCCESS"));
  await expect(gatx.request(params({ needLogin: true }))).resolves.toMatchObject(success);
  expect(send).toHaveBeenCalledTimes(2);

  await expect(gatx.loginRequest(params())).rejects.toEqual({ ...needsLogin, retType: 2 });
  expect(login.goLoginAsync).toHaveBeenCalledTimes(4);
  expect(send).toHaveBeenCalledTimes(6);
});

// The first two responses refuse the write before it is carried out, so it may be repeated. The
// empty third one doesn't tell whether it was, so the request ends there with `retType` -1.
test("a write that the gateway refused goes out again, but not once its fate is unknown", async () => {
  const noToken = { ret: ["FAIL_SYS_TOKEN_EXOIRED::令牌过期"] };
  const { gatx, send } = clientWith([noToken, needsLogin, {}]);
  withLogin(() => Promise.resolve("SUCCESS"));
  await expect(gatx.loginRequest(params({ type: "POST" }))).rejects.toEqual({ ret: [], retType: -1 });
  expect(send).toHaveBeenCalledTimes(3);

  // Codes that would otherwise start a token renewal, a sign-in or a robot check stand beside a
  // success here. The write has been carried out, so a repeat would do it twice.
  const success = {
    ret: ["SUCCESS::调用成功", "TOKEN_EMPTY", "NEED_LOGIN", "ASSIST_FLAG"],
    data: robotRefusal.data,
  };
  const second = clientWith([success]);
  withLogin(() => Promise.resolve("SUCCESS"));
  await expect(second.gatx.loginRequest(params({ type: "POST" }))).resolves.toMatchObject(success);
  expect(second.send).toHaveBeenCalledTimes(1);
});

// The cancelled sign-in leads to no second send. As Safari, the same request calls `goLogin`
// instead, which leaves the page, so nothing is sent again there either: two requests, two sends.
test("a cancelled sign-in ends the request; Safari on other sites leaves for the sign-in page", async () => {
  const { gatx, send } = clientWith([needsLogin]);
  const login = withLogin(() => Promise.reject("CANCEL"));
  await expect(gatx.request(params({ needLogin: true }))).rejects.toMatchObject({ retType: 2 });
  asBrowser("iPhone Safari");
  await expect(gatx.request(params({ needLogin: true }))).rejects.toMatchObject({ retType: 2 });
  expect([login.goLoginAsync.mock.calls.length, login.goLogin.mock.calls.length]).toEqual([1, 1]);
  expect(send).toHaveBeenCalledTimes(2);
});

test("the visitor's proof goes out with the retry; others' messages are ignored", async () => {
  // The first four messages have a wrong origin, a wrong source, data that isn't JSON, and JSON
  // that holds no object. The check must stay open through them. The last one is stringified twice
  // and URI-encoded, which `parseProof` undoes.
  const { build, overlay } = visitorWho(({ frame }) => {
    postFrom(frame, '{"sm":"forged"}', { origin: "http://evil.com" });
    postFrom(frame, '{"sm":"forged"}', { source: window });
    postFrom(frame, "", { data: "no JSON" });
    postFrom(frame, "", { data: "null" });
    expect(overlay.hide).not.toHaveBeenCalled();
    postFrom(frame, encodeURIComponent(JSON.stringify('{"sm":"proof"}')));
  });
  const { gatx, send } = clientWith([robotRefusal, success], build);
  await expect(gatx.request(params())).resolves.toMatchObject(success);
  expect(send.mock.contexts[1]!.params.sm).toBe("proof");
  expect(overlay.hide).toHaveBeenCalled();
});

// Both ways leave `prove` without a proof: closing resolves the answer with undefined, and "{cut"
// can't be parsed. The request then isn't repeated and keeps the response it had.
test.each<[string, (overlay: Overlay, target: HTMLElement) => void]>([
  ["closes the page", (_, target) => target.dispatchEvent(new Event("close"))],
  ["sends what can't be read", ({ frame }) => postFrom(frame, "{cut")],
])("a visitor who %s gets the refusal", async (_, acts) => {
  const { build, target } = visitorWho((overlay) => acts(overlay, target));
  const { gatx, send } = clientWith([robotRefusal], build);
  await expect(gatx.request(params())).rejects.toMatchObject(robotRefusal);
  expect(send).toHaveBeenCalledTimes(1);
});

test("requests that are stopped together wait for one check", async () => {
  const { build, overlay } = visitorWho(({ frame }) => {
    setTimeout(() => postFrom(frame, '{"sm":"proof"}'), 50);
  });
  const { gatx, send } = clientWith([success, robotRefusal, robotRefusal, success], build);
  await gatx.request(params());
  await Promise.all([gatx.request(params()), gatx.request(params())]);
  expect(overlay.show).toHaveBeenCalledTimes(1);
  // The mock's contexts are the request objects themselves, not copies from the time of sending.
  // The two refused sends went out without a proof, but `prove` has since added it to the same
  // `params`, so they show it as well.
  expect(send.mock.contexts.map((request) => request.params.sm)).toEqual([
    undefined,
    "proof",
    "proof",
    "proof",
    "proof",
  ]);
});

// Six requests are refused and share proof 1, which gets one of them through; the other five share
// proof 2, and so on up to proof 6. Waiting for another request's check doesn't count towards a
// request's own limit, because `mayRetry` is asked just before a check is opened.
test("where each request needs a proof of its own, all get theirs, one check after the other", async () => {
  let checks = 0;
  const { build, overlay } = visitorWho(({ frame }) => {
    setTimeout(() => postFrom(frame, JSON.stringify({ sm: ++checks })), 20);
  });
  vi.mocked(overlay.hide).mockImplementation(() => {});
  const accepted = new Set<unknown>();
  const respond = ({ params: { sm } }: { params: { sm?: unknown } }) => {
    if (!sm || accepted.has(sm)) return robotRefusal;
    accepted.add(sm);
    return success;
  };
  const { gatx } = clientWith([respond], build);
  const results = await Promise.all(Array.from({ length: 6 }, () => gatx.request(params())));
  expect(results).toMatchObject(Array(6).fill(success));
  expect(overlay.show).toHaveBeenCalledTimes(6);
});

test.each([
  ["robot check", robotRefusal, '{"sm":"proof"}', success],
  ["robot check that was closed", robotRefusal, "", robotRefusal],
  ["sign-in", needsLogin, "", success],
  ["sign-in that was cancelled", needsLogin, "", needsLogin],
])(
  "a refusal that comes late, after the visitor's %s, asks nothing new",
  async (_, refusal, proof, outcome) => {
    // Either of the two requests may be the late one, so both orders are run.
    for (const lateOne of [0, 1]) {
      const { build, overlay } = visitorWho(({ frame }) => postFrom(frame, proof));
      vi.mocked(overlay.hide).mockImplementation(() => {});
      let refuse = () => {};
      const refusals: unknown[] = [refusal, refusal];
      // This refusal is held back until the other request has been through its check or sign-in
      // and has settled. The late request was sent before that ended, so its attempt isn't above
      // `lastAttempt` and it takes over the answer, whether passed or cancelled.
      refusals[lateOne] = new Promise((resolve) => {
        refuse = () => resolve(refusal);
      });
      const { gatx } = clientWith([success, ...refusals, success], build);
      const login = withLogin(async () => {
        if (outcome !== success) throw "CANCEL";
      });
      await gatx.request(params());
      // Failures are turned into values, so that one comparison covers both outcomes and a
      // rejection doesn't end the test early.
      const results = refusals.map(() => gatx.loginRequest(params()).catch((failure: unknown) => failure));
      await results[1 - lateOne];
      refuse();
      expect(await results[lateOne]).toMatchObject(outcome);
      // A row involves either the overlay or the login, so the sum must be one for both kinds.
      expect(vi.mocked(overlay.show).mock.calls.length + login.goLoginAsync.mock.calls.length).toBe(1);
    }
  },
);

// Three checks make four sends, all of them refused. The success in sixth place would be reached
// only if the limit failed to hold.
test("a gateway that accepts no proof ends the request after three", async () => {
  const { build, overlay } = visitorWho(({ frame }) => postFrom(frame, '{"sm":"proof"}'));
  vi.mocked(overlay.hide).mockImplementation(() => {});
  const { gatx } = clientWith([...Array(5).fill(robotRefusal), success], build);
  await expect(gatx.request(params())).rejects.toMatchObject(robotRefusal);
  expect(overlay.show).toHaveBeenCalledTimes(3);
});

test("a saved proof is tried once; an unreadable one counts as none", async () => {
  // The cookie holds the semicolon as a JSON escape, as `saveProof` writes it, since a bare one
  // would end the cookie. Parsing gives "a;b". The request goes out without it, then with it, and
  // after the second refusal the visitor is asked.
  document.cookie = '_m_h5_smt={"sm":"a\\u003bb"}';
  const { build, overlay, target } = visitorWho(() => target.dispatchEvent(new Event("close")));
  const { gatx, send } = clientWith([robotRefusal], build);
  const ask = () => gatx(params()).request({ saveAntiCreepToken: true });
  await expect(ask()).rejects.toMatchObject(robotRefusal);
  expect(send.mock.contexts.map((request) => request.params.sm)).toEqual(["a;b", "a;b"]);
  expect(overlay.show).toHaveBeenCalledTimes(1);

  // A cut-off object, null, an object without keys and one with an empty value all give nothing to
  // try, so the visitor is asked after a single send. These four checks and the one above make
  // five.
  for (const unreadable of ['{"sm":"a', "null", "{}", '{"sm":""}']) {
    document.cookie = `_m_h5_smt=${unreadable}`;
    // Makes sure that the browser has kept the text as it is; without a cookie the expectations
    // below would hold for the wrong reason.
    expect(readCookie("_m_h5_smt")).toBe(unreadable);
    send.mockClear();
    await expect(ask()).rejects.toMatchObject(robotRefusal);
    expect(send).toHaveBeenCalledTimes(1);
  }
  expect(overlay.show).toHaveBeenCalledTimes(5);
});

// Browsers limit a cookie to about 4 KB. `saveProof` reads the cookie back, finds that it wasn't
// kept, and the request is repeated directly instead of the page being reloaded.
test("a proof that is too long to be saved goes out at once", async () => {
  const proof = { sm: "x".repeat(5000) };
  const { build } = visitorWho(({ frame }) => postFrom(frame, JSON.stringify(proof)));
  const { gatx, send } = clientWith([robotRefusal, success], build);
  await expect(gatx(params()).request({ saveAntiCreepToken: true })).resolves.toMatchObject(success);
  expect(send.mock.contexts[1]!.params).toMatchObject(proof);
});

// The main build turns `AntiCreep` on unless the request sets it to false, while the older module
// build needs it set to true. The caller gets the refusal in all four rows; the difference is
// whether the overlay was shown.
test.each([
  ["main build", mainBuild, {}, 1],
  ["main build, forbidden", mainBuild, { AntiCreep: false }, 0],
  ["older module build", moduleBuild, {}, 0],
  ["older module build, on demand", moduleBuild, { AntiCreep: true }, 1],
])("the robot check in the %s", async (_, own, more, shown) => {
  const { build, overlay, target } = visitorWho(() => target.dispatchEvent(new Event("close")));
  const { gatx } = clientWith([robotRefusal], { ...own, verificationOverlay: build.verificationOverlay });
  await expect(gatx.request(params(more))).rejects.toMatchObject(robotRefusal);
  expect(overlay.show).toHaveBeenCalledTimes(shown);
});

// The error rejects the first check's answer, but `prove` still notes the attempt at which it
// ended. The second request has a later attempt and so opens a new overlay. Were the failed check
// still marked as open, that request would wait for its rejected answer.
test("a robot check that can't be shown doesn't stand in for later ones", async () => {
  const broken = visitorWho(() => {
    throw new Error("no room");
  });
  const { build, overlay } = visitorWho(({ frame }) => postFrom(frame, '{"sm":"proof"}'));
  build.verificationOverlay = vi.fn(() => overlay).mockReturnValueOnce(broken.overlay);
  const { gatx } = clientWith([robotRefusal, robotRefusal, success], build);
  await expect(gatx.antiCreepRequest(params())).rejects.toMatchObject(robotRefusal);
  await expect(gatx.antiCreepRequest(params())).resolves.toMatchObject(success);
});

// The expired session comes with the response to the repeated request, so both steps act on one
// request. Cancelling must end it there, with the session's refusal and not the robot's.
test("after a passed robot check, a cancelled sign-in doesn't open again", async () => {
  const { build } = visitorWho(({ frame }) => postFrom(frame, '{"sm":"proof"}'));
  const { gatx } = clientWith([robotRefusal, needsLogin], build);
  const login = withLogin(() => Promise.reject("CANCEL"));
  await expect(gatx.loginRequest(params())).rejects.toEqual({ ...needsLogin, retType: 2 });
  expect(login.goLoginAsync).toHaveBeenCalledTimes(1);
});

/**
 * Real overlays appear some time after the request is made, so the frame is waited for.
 */
const overlayFrame = () =>
  vi.waitUntil(() => document.querySelector<HTMLIFrameElement>(".J_MIDDLEWARE_FRAME_WIDGET iframe"), {
    timeout: 10_000,
  });
const closeOverlay = () => document.querySelector<HTMLElement>(".J_MIDDLEWARE_FRAME_WIDGET button")!.click();
const checkWith = (data: object) => ({ ret: robotRefusal.ret, data: { url: "about:blank", ...data } });
/**
 * `dispatchEvent` returns false when a listener has prevented the default, which works only for a
 * cancelable event.
 */
const isScrollingBlocked = () => !document.dispatchEvent(new Event("touchmove", { cancelable: true }));

test.each([
  ["main", mainBuild],
  ["newer", newerBuild],
  ["signer", signerBuild],
])("the %s build frames no script URL; the request fails with the refusal", async (_, build) => {
  // Browsers ignore the leading space, the tab and the mixed case when they read a URL, so this
  // would run as a script in the frame. A plain comparison with "javascript:" would miss it.
  const refusal = checkWith({ url: " Java\tScript:parent.wasRun=true" });
  const { gatx } = clientWith([refusal], build);
  await expect(gatx.request(params())).rejects.toMatchObject(refusal);
  expect(document.querySelector(".J_MIDDLEWARE_FRAME_WIDGET")).toBeNull();
});

// A missing size gives 420 by 320 pixels. The height "1px;top:0" isn't a bare length and falls
// back to 320px, so that the response can't add style rules of its own, while the valid width
// stays. A phone page with a script URL gives way to the ordinary one.
test.each<[string, object, object]>([
  ["Chrome", { dialogSize: null }, { style: { width: "420px", height: "320px" } }],
  [
    "Chrome",
    { dialogSize: { width: "50%", height: "1px;top:0" } },
    { style: { width: "50%", height: "320px" } },
  ],
  ["iPhone", { h5url: "about:blank#phone" }, { src: "about:blank#phone" }],
  ["iPhone", { h5url: "javascript:parent.wasRun=true" }, { src: "about:blank" }],
])("the signer build's dialog on %s with %j", async (userAgent, data, expected) => {
  asBrowser(userAgent);
  const outcome = clientWith([checkWith(data)], signerBuild).gatx.request(params());
  const { src, style } = await overlayFrame();
  // Closing comes before the comparison, so that a failed one doesn't leave the overlay in the
  // document for the next test.
  closeOverlay();
  expect({ src, style: { width: style.width, height: style.height } }).toMatchObject(expected);
  await expect(outcome).rejects.toMatchObject({ retType: -1 });
});

test("a robot check before there is a body is shown, and blocks scrolling only until it is closed", async () => {
  // The overlay is appended to the root element, so it doesn't depend on the body.
  vi.spyOn(document, "body", "get").mockReturnValue(null as never);
  const outcome = clientWith([checkWith({})]).gatx.request(params());
  await overlayFrame();
  expect(isScrollingBlocked()).toBe(true);
  closeOverlay();
  expect(isScrollingBlocked()).toBe(false);
  await expect(outcome).rejects.toMatchObject({ retType: -1 });
});

test("a check of the page's scripts is reported three times at most", async () => {
  const check = { ret: ["CHECKJS_FLAG::x"], uuid: "u", serid: "s" };
  const reports: string[] = [];
  // Reports go out as image URLs. Catching the setter records them without any network traffic.
  vi.spyOn(HTMLImageElement.prototype, "src", "set").mockImplementation((url) => reports.push(url));
  window.__uabModule = { load: true, init: false };
  const { gatx, send } = clientWith([check], signerBuild);
  await expect(gatx.request(params())).rejects.toMatchObject(check);
  // The first send and three repeats, with one report before each repeat; the fourth response goes
  // to the caller.
  expect(send).toHaveBeenCalledTimes(4);
  expect(reports).toHaveLength(3);
  expect(reports[0]).toBe(
    `https://assist.orvqcdn.com/ts?ext=200&uuid=u&serid=s&wardelo=false&href=${location.href.slice(0, 128)}&uabModuleLoad=true&uabModuleInit=false`,
  );
});

test("the signer build's first requests wait for the signer, which signs on demand", async () => {
  vi.useFakeTimers();
  const { gatx, send } = clientWith([success], signerBuild);
  gatx.config.EtRequest = true;
  // A timeout that isn't a number gives way to a default of about five seconds: nothing has been
  // sent after 4999 ms, and the request goes out within the next ten.
  gatx.config.EtLoadTimeout = "abc";
  const sent = gatx.request(params());
  const script = () => document.getElementById("statora-wardelo");
  await vi.advanceTimersByTimeAsync(4999);
  expect(script()).toHaveProperty("src", expect.stringContaining("/secdev/entry/index.js"));
  expect(send).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(10);
  await sent;
  // `restoreAllMocks` doesn't bring back the real timers, so this has to happen here.
  vi.useRealTimers();
  script()!.remove();

  window.etSign = (url) => `<${url}>`;
  const { signUrl } = signerBuild;
  // The signature covers the URL as it was before the parameter is added. Version "5.0" asks for
  // it and "5" doesn't, so the value is compared as text and not as a number.
  expect(signUrl!("/a?b", params({ SV: "5.0" }))).toBe("/a?b&snrq_et=</a?b>");
  expect(signUrl!("/a?b", params({ SV: "5" }))).toBe("/a?b");
  window.etSign = undefined;
});
