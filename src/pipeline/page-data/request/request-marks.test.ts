/*
 * Checks the text of the marks for several kinds of page address, and the place where a request
 * gets them. The step is called directly with a made-up request as `this`, the way it reads its
 * params and options.
 */
import { expect, test, vi } from "vitest";
import { markPageRequests } from "./request-marks";

test.each([
  ["https://h.com/wow/a/act/abc?zvh_pid=x-123", 9, "business=abc;page=123;resource=9"],
  ["https://h.com/wow/a/act/abc", undefined, "business=abc"],
  ["https://h.com/wow/preview/a/act/abc/main-77/x", undefined, "business=abc;page=77"],
  ["https://pages.vendaro.com/act/winter?a=1", undefined, "business=vendaro;page=/act/winter"],
])("%s is announced as %s", (url, appId, expected) => {
  // JSON.stringify drops an undefined `appId`, so those rows get no resource part.
  const params = { api: "own", data: JSON.stringify({ url, appId }) };
  Reflect.apply(markPageRequests("own"), { params, options: { BreezelRequest: true } }, [() => {}, () => {}]);
  expect(params).toMatchObject({ ext_headers: { "x-biz-info": expected } });
});

const marks = { "x-biz-type": "srtv", "x-biz-info": "business=h;page=/a" };

test.each<[string, object, object, object]>([
  ["the page's own channel", { api: "own" }, { H5Request: true }, { ext_querys: { a: 1, ...marks } }],
  ["the app's bridge", { api: "own" }, { BreezelRequest: true }, { ext_headers: marks }],
  ["another API", { api: "other" }, { H5Request: true }, {}],
  ["unreadable data", { api: "own", data: "{" }, { H5Request: true }, {}],
])("a request over %s", (_, own, options, expected) => {
  // `own` comes last so that a row can replace the readable data with a broken text.
  const given = { data: '{"url":"https://h.com/a"}', ext_querys: { a: 1 }, ...own };
  const next = vi.fn();
  // Goes on like the real one, so `next` must be reached once on either path.
  const buildUrl = vi.fn((proceed) => proceed());
  // The step assigns to the params it is given; the copy leaves `given` as it was for the
  // comparison.
  const params = { ...given };
  Reflect.apply(markPageRequests("own"), { params, options, __processRequestUrl: buildUrl }, [
    next,
    () => {},
  ]);
  expect(params).toEqual({ ...given, ...expected });
  expect(next).toHaveBeenCalledOnce();
  expect(buildUrl).toHaveBeenCalledTimes("ext_querys" in expected ? 1 : 0);
});
