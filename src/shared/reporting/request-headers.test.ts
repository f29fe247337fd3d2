import { expect, test } from "vitest";
import { addHeaders } from "./request-headers";

const own = () =>
  ({ method: "PUT", body: "a body", headers: { "X-Own": "1" }, referrerPolicy: "no-referrer" }) as const;

test.each<[string, () => Parameters<typeof fetch>]>([
  ["options", () => ["/to", own()]],
  ["a request", () => [new Request("/to", own())]],
  ["a request as the options", () => ["/to", new Request("/from", own())]],
  ["options made from the page's defaults", () => ["/to", Object.create(own())]],
])("a fetch call with %s stays what it was, plus the headers", async (_, makeCall) => {
  const fetchArgs = makeCall();
  const request = {
    method: "",
    url: "",
    headers: {},
    body: "",
    openedAt: 0,
    sentAt: 0,
    endedAt: 0,
    fetchArgs,
  };
  addHeaders(request, { "x-trace": "7" });
  const sent = new Request(...fetchArgs);
  expect([new URL(sent.url).pathname, sent.method, await sent.text(), sent.referrerPolicy]).toEqual([
    "/to",
    "PUT",
    "a body",
    "no-referrer",
  ]);
  expect(Object.fromEntries(sent.headers)).toMatchObject({ "x-own": "1", "x-trace": "7" });
});
