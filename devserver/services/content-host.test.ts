/*
 * Tests the content host through a real marketplace server, with requests over HTTP. All tests
 * share one server, which starts and gets its files before the first test and stops after the
 * last. The table covers addresses and caching, and the last test covers compression and
 * revalidation.
 */
import { request } from "node:http";
import { gunzipSync } from "node:zlib";
import { afterAll, beforeAll, expect, test } from "vitest";
import { Marketplace } from "../marketplace.ts";

const marketplace = new Marketplace();
beforeAll(async () => {
  await marketplace.start();
  // The content of a file is its own name as a call, so a body shows which files were joined and
  // in what order.
  for (const name of ["a", "b"]) marketplace.content.added.set(`shop/1.0.0/${name}.js`, `${name}()`);
  marketplace.content.added.set("shop/1.0.0/long.css", "i{color:red}".repeat(99));
});
afterAll(() => marketplace.stop());

/**
 * Connects to the local port but names the content host in the host header, which is how the
 * service is chosen. Node's request leaves the body compressed, as the gzip test needs.
 */
function get(path: string, headers = {}) {
  return new Promise<{ status: number; headers: Record<string, unknown>; body: Buffer }>((resolve) => {
    const options = { port: marketplace.port, path, headers: { host: "g.orvqcdn.com", ...headers } };
    request(options, async (answer) => {
      const parts: Buffer[] = [];
      for await (const part of answer) parts.push(part);
      resolve({ status: answer.statusCode!, headers: answer.headers, body: Buffer.concat(parts) });
    }).end();
  });
}

/**
 * One year in seconds, 365 times 86400.
 */
const kept = "public, max-age=31536000";

test.each([
  ["/shop/1.0.0/a.js", 200, kept, "a()"],
  ["/shop/1.0.0/a.js?t=5.js", 200, kept, "a()"],
  ["/shop/??1.0.0/b.js,1.0.0/a.js?t=5.js", 200, kept, "b()\na()"],
  ["/shop/1.0.0/??a.js,gone.js,b.js", 200, "no-store", "/* not found: shop/1.0.0/gone.js */\na()\nb()"],
  ["/shop/1.0.0/??a.js,**//alert()//**", 200, "no-store", "/* not found: shop/1.0.0///alert()// */\na()"],
  ["/??gone.js,also.js", 404, "no-store", "/* not found: gone.js */\n/* not found: also.js */\n"],
  ["/%E0%A4%A.js", 404, "no-store", "/* not found: %E0%A4%A.js */\n"],
])("%s", async (path, status, caching, body) => {
  const answer = await get(path);
  expect([answer.status, answer.headers["cache-control"], answer.body.toString()]).toEqual([
    status,
    caching,
    body,
  ]);
  // Holds for the 404 rows as well.
  expect(answer.headers["access-control-allow-origin"]).toBe("*");
});

test("files travel compressed, and not again when the browser still has them", async () => {
  const { headers, body } = await get("/shop/1.0.0/long.css", { "accept-encoding": "gzip" });
  expect(headers).toMatchObject({ "content-type": "text/css; charset=utf-8", "content-encoding": "gzip" });
  expect(gunzipSync(body).toString()).toMatch(/^i\{color:red\}/);
  // Sends back the first answer's etag, which must bring status 304 and an empty body.
  const again = await get("/shop/1.0.0/long.css", {
    "accept-encoding": "gzip",
    "if-none-match": headers.etag,
  });
  expect([again.status, again.body.length]).toEqual([304, 0]);
});
