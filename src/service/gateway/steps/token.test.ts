import { afterEach, expect, test, vi } from "vitest";
import { eraseCookie, readCookie, writeCookie } from "../../../shared/cookies";
import { moduleBuild } from "../builds";
import { clientWith, success } from "../client-for-tests";
import type { GatewayRequest } from "../types";

const noToken = { ret: ["FAIL_SYS_TOKEN_EMPTY::令牌为空"] };
const illegal = { ret: ["FAIL_SYS_ILLEGAL_ACCESS::非法请求"] };
const here = () => ({ H5Request: true, mainDomain: "localhost", pageDomain: "localhost" });
const params = () => ({ api: "a.b" });

afterEach(() => {
  for (const name of ["_m_h5_tk", "_m_h5_tk_enc", "_m_h5_c"]) eraseCookie(name);
});

test("a refused token is replaced by the one that came with the refusal", async () => {
  const tokens: unknown[] = [];
  const { gatx, send } = clientWith([
    ({ options }: GatewayRequest) => {
      tokens.push(options.token);
      writeCookie("_m_h5_tk", "abc_1");
      return noToken;
    },
    ({ options }: GatewayRequest) => {
      tokens.push(options.token);
      return success;
    },
  ]);
  await expect(gatx(params()).request(here())).resolves.toMatchObject(success);
  expect(send).toHaveBeenCalledTimes(2);
  expect(tokens).toEqual([undefined, "abc"]);
});

test("a signature that is bad because the token was replaced meanwhile is made again", async () => {
  const { gatx, send } = clientWith([
    () => {
      writeCookie("_m_h5_tk", "other_1");
      return illegal;
    },
    illegal,
  ]);
  await expect(gatx(params()).request(here())).rejects.toEqual({ ...illegal, retType: -1 });
  expect(send).toHaveBeenCalledTimes(2);
});

test.each([
  ["a script, five times", {}, {}, noToken, 5, 1],
  ["JSON on another site, four times", { dataType: "json" }, { mainDomain: "x.com" }, noToken, 4, 1],
  [
    "JSON on another site, whose bad signatures count too",
    { dataType: "json" },
    { mainDomain: "x.com" },
    illegal,
    4,
    1,
  ],
  ["a bad signature on the gateway's own site, once", {}, {}, illegal, 1, -1],
  [
    "the same while tokens are renewed one at a time, five times",
    {},
    { syncCookieMode: true },
    illegal,
    5,
    1,
  ],
])("a token that is never good: %s", async (_, more, options, response, sends, retType) => {
  const { gatx, send } = clientWith([response]);
  const failure = await gatx({ ...params(), ...more })
    .request({ ...here(), ...options })
    .catch((reason) => reason);
  expect(failure).toEqual({ ...response, retType });
  expect(send).toHaveBeenCalledTimes(sends);
});

test("a retry that fails on its way leaves the refusal as the response", async () => {
  const { gatx } = clientWith([noToken, "TIMEOUT::接口超时"]);
  await expect(gatx(params()).request(here())).rejects.toEqual({ ...noToken, retType: -1 });
});

test("on another site the token comes with the responses and stays in a cookie of the page's", async () => {
  const sent: unknown[] = [];
  const recording = (response: object) => (request: GatewayRequest) => {
    sent.push(request.options.token);
    return response;
  };
  const { gatx } = clientWith([recording({ ...noToken, c: "t1_5;seal/=" }), recording(success)]);
  vi.spyOn(document, "cookie", "set");
  await gatx({ ...params(), dataType: "json" }).request({
    ...here(),
    pageDomain: "",
    mainDomain: "x.com",
    sameSite: "None",
    secure: true,
  });
  expect(readCookie("_m_h5_c")).toBe("t1_5%3Bseal/=");
  expect(sent).toEqual([undefined, "t1"]);
});

test("in turns: one request renews the token, the others wait for its end", async () => {
  const log: string[] = [];
  const { gatx } = clientWith([
    success,
    ({ params }: GatewayRequest) => {
      log.push(`${params.name} sent`);
      return log.length > 2 ? success : noToken;
    },
  ]);
  await gatx.H5Request(params());
  const send = async (name: string) => {
    await gatx({ ...params(), name }).request({ ...here(), syncCookieMode: true });
    log.push(`${name} ended`);
  };
  await Promise.all([send("first"), send("second")]);
  expect(log).toEqual([
    "first sent",
    "second sent",
    "first sent",
    "first ended",
    "second sent",
    "second ended",
  ]);
});

test("the older module build knows no turns", async () => {
  const { gatx, send } = clientWith([illegal], moduleBuild);
  await gatx(params())
    .request({ ...here(), syncCookieMode: true })
    .catch(() => {});
  expect(send).toHaveBeenCalledTimes(1);
});
