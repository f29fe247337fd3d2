/*
 * Plays a browser against a marketplace that all tests here share: signs in by posting the form,
 * then carries cookies and follows redirects by hand. Covered are the life of a session, the
 * refused form, the choice of where to lead back, and the hand-over to sister sites.
 */
import { expect, test } from "vitest";
import { startMarketplace } from "../../server/client-for-tests.ts";
import { callApi } from "../gateway/call-api.ts";

const { marketplace, send } = startMarketplace();

const signIn = (redirectUrl = "", body = "nick=暖冬&password=x") =>
  send(`login.m.vendaro.com/login.htm?redirectURL=${encodeURIComponent(redirectUrl)}`, { body });

test("a session holds from sign-in to sign-out, also for one who keeps the cookie", async () => {
  const { headers } = await signIn();
  const id = /_session_=([^;]+)/.exec(String(headers["set-cookie"]))?.[1] ?? "";
  const getUser = () => callApi(marketplace, { api: "gatx.user.getUserSimple", cookies: { _session_: id } });
  expect((await getUser()).data).toEqual({ nick: "暖冬" });

  // The cookie's value is still sent below, so the session has to end on the server and not just
  // in the browser.
  await send("login.m.vendaro.com/logout.htm", { headers: { cookie: `_session_=${id}` } });
  expect((await getUser()).ret).toEqual(["FAIL_SYS_SESSION_EXPIRED::请先登录"]);
});

test("without a password the form comes again", async () => {
  const { headers } = await signIn("", "nick=a");
  // The empty redirectURL is part of the query already, hence "&" before refused.
  expect([headers.location, headers["set-cookie"]]).toEqual(["?redirectURL=&refused=1", undefined]);
});

test.each([
  ["https://www.lumeria.com/cart?a=1", true],
  ["https://vendaro.com.evil.example/", false],
  ["javascript://www.vendaro.com/%0Aalert(1)", false],
])("after sign-in, %s is followed: %s", async (url, isFollowed) => {
  let { location } = (await signIn(url)).headers;
  // Hand-over stops come before the wanted page, so they are walked through until another
  // location, or none, is left. slice(2) drops the "//", as send takes addresses without a scheme.
  while (location?.startsWith("//pass.")) ({ location } = (await send(location.slice(2))).headers);
  expect(location).toBe(isFollowed ? url : undefined);
});

test("on the way back the sister sites get the session, each by a ticket that works once", async () => {
  const { headers } = await signIn("https://www.lumeria.com/");
  // The whole name=value pair is kept, to compare it with the cookie that the sister site sets.
  const session = /_session_=[^;]+/.exec(String(headers["set-cookie"]))?.[0];
  const pass = () => send(String(headers.location).slice(2));
  expect((await pass()).headers["set-cookie"]?.[0]).toContain(
    `${session};HttpOnly;Path=/;Domain=lumeria.com`,
  );
  expect((await pass()).status).toBe(403);
});
