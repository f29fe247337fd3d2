import { afterEach, expect, test, vi } from "vitest";
import { md5 } from "../../../shared/values/md5";
import { clientWith, success } from "../client-for-tests";
import type { GatewayRequestOptions, GatewayRequestParams } from "../types";
import { serializeQuery } from "./signed-url";

afterEach(() => {
  vi.useRealTimers();
});

/** The URL and form with which a request goes out, less time and signature. */
async function urlOf(params: Partial<GatewayRequestParams>, options: GatewayRequestOptions = {}) {
  const { gatx } = clientWith([success]);
  const request = gatx({ api: "gatx.user.getUserSimple", v: "1.0", ...params });
  await request.request({ mainDomain: "vendaro.com", H5Request: true, ...options });
  const { path, querystring, postdata } = request.options;
  const query = serializeQuery(querystring).replace(/&t=\d+&sign=[\da-f]{32}/, "&…");
  return `${path}?${query} ${serializeQuery(postdata)}`;
}

const start = "//h5api.m.vendaro.com/h5/gatx.user.getusersimple/1.0/?jsv=2.5.1&appKey=21840176&…";
const own = "&api=gatx.user.getUserSimple&v=1.0";

test.each<[string, Partial<GatewayRequestParams>, GatewayRequestOptions, string]>([
  [
    "what the caller gives comes before the defaults, empty values are left out",
    { ecode: 0, ttid: "a b", headers: { x: 1 }, data: { size: 3 }, ua: "x" },
    {},
    `${start}${own}&ttid=a%20b&type=jsonp&dataType=jsonp data=%7B%22size%22%3A3%7D&ua=x`,
  ],
  [
    "extra keys replace in place or come last",
    { ext_querys: { v: "2", more: 1 }, data: "" },
    {},
    `${start}&api=gatx.user.getUserSimple&v=2&type=jsonp&dataType=jsonp&more=1 `,
  ],
  [
    "JSON asks for values as they are",
    { dataType: "json", data: "" },
    {},
    `${start}${own}&dataType=json&type=originaljson `,
  ],
  [
    "unless the caller wants strings",
    { dataType: "json", valueType: "string", data: "" },
    {},
    `${start}${own}&dataType=json&valueType=string&type=json `,
  ],
  [
    "or the page does",
    { type: "POST", data: "" },
    { useJsonpResultType: true },
    `${start}${own}&dataType=jsonp `,
  ],
  [
    "the page's own host",
    { data: "", appKey: "7" },
    { prefix: "", subDomain: "", dangerouslySetProtocol: "https" },
    `https://vendaro.com/h5/gatx.user.getusersimple/1.0/?jsv=2.5.1&appKey=7&…${own}&type=jsonp&dataType=jsonp `,
  ],
  [
    "a host with settings of its own",
    { data: "" },
    { hostSetting: { [location.hostname]: { prefix: "acs", subDomain: "waptest", mainDomain: "" } } },
    `${start.replace("h5api.m", "acs.waptest").replace("21840176", "1035")}${own}&type=jsonp&dataType=jsonp `,
  ],
])("%s", async (_, params, options, url) => {
  expect(await urlOf(params, options)).toBe(url);
});

test("the signature covers token, time, key and data, with CRLF as LF", async () => {
  vi.useFakeTimers({ now: 1700000000000, toFake: ["Date"] });
  document.cookie = "_m_h5_tk=abc_123";
  const { gatx } = clientWith([success]);
  const request = gatx({ api: "a.b", data: "one\r\ntwo 商" });
  await request.request({ H5Request: true });
  expect(request.options.querystring).toMatchObject({
    t: 1700000000000,
    sign: md5("abc&1700000000000&21840176&one\ntwo 商"),
  });
  document.cookie = "_m_h5_tk=;max-age=0";
});
