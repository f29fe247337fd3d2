import { expect, test, vi } from "vitest";
import { parseQuery } from "../../../shared/urls/query";
import { post, push, stringify } from "./senders";

test("a record is written without secrets, but with its own code", () => {
  const record = {
    code: "4/0Ab",
    origin_url: "/?code=x1&token=x&a=1",
    token: "x",
    file: new URL("http://a.b/?st=x1"),
  };
  const query = parseQuery(stringify(record));
  expect(query).toEqual({
    code: "4/0Ab",
    origin_url: "/?code=&token=&a=1",
    token: "",
    file: "http://a.b/?st=",
  });
});

test("a record is written in its order, but for its last field", () => {
  expect(stringify({ a: 1, reverse1: "x y", b: "&=", c: false })).toBe("a=1&b=%26%3D&c=false&reverse1=x%20y");
});

test.each([
  [83, 1],
  [84, 0],
])("after 2000 characters a last pair of %d has room: %d", (length, fits) => {
  const query = stringify({ reverse1: "x".repeat(length - "reverse1=".length), a: "x".repeat(1998) });
  expect(query.length).toBe(2000 + fits * (length + 1));
});

test.each([
  [undefined, "/faultline.3?"],
  ["/other?", "/other?"],
])("with the path %s both senders go to %s on the configured server", (path, expected) => {
  vi.stubGlobal("Faultline2", { _config: { server: location.origin } });
  const sendBeacon = vi.spyOn(navigator, "sendBeacon").mockReturnValue(true);
  const fetch = vi.spyOn(window, "fetch").mockResolvedValue(new Response());
  post("a=1", path);
  push("a=1", path);
  expect(sendBeacon).toHaveBeenLastCalledWith(
    location.origin + expected,
    '{"gmkey":"OTHER","gokey":"a%3D1"}',
  );
  expect(fetch).toHaveBeenLastCalledWith(
    `${location.origin}${expected}a=1`,
    expect.objectContaining({ keepalive: true }),
  );
});
