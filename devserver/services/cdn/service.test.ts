/*
 * Checks over HTTP how the content host serves files: which ones a URL names, how they are joined,
 * how long they may be cached, and how they are compressed and mapped to sources. All tests share
 * one marketplace, to which three small files are added up front, so the expected bodies are known
 * exactly. The digest and source map tests use the really built scripts instead.
 */
import { gunzipSync } from "node:zlib";
import { expect, test } from "vitest";
import { startMarketplace } from "../../server/client-for-tests.ts";

const { marketplace, send } = startMarketplace();
for (const name of ["a", "b"]) marketplace.content.added.set(`shop/1.0.0/${name}.js`, `${name}()`);
// Repeats 12 characters 99 times, 1188 in all, which gives the compression test something to
// shrink.
marketplace.content.added.set("shop/1.0.0/long.css", "i{color:red}".repeat(99));

const get = (path: string, headers = {}) => send(`g.orvqcdn.com${path}`, { headers });

/**
 * What the service's "minutes" becomes as a header: 300 seconds.
 */
const minutes = "public, max-age=300";

// The part before `??` is put before each name, so `shop/??1.0.0/b.js` means `shop/1.0.0/b.js`,
// and the order asked for is the order of the bodies. One missing file makes the whole answer
// "no-store", but the status is 404 only if all are missing. A name loses its asterisks in the
// comment, which it could otherwise close early. A malformed escape is kept as it came.
test.each([
  ["/shop/1.0.0/a.js", 200, minutes, "a()"],
  ["/shop/1.0.0/a.js?t=5.js", 200, minutes, "a()"],
  ["/shop/??1.0.0/b.js,1.0.0/a.js?t=5.js", 200, minutes, "b()\na()"],
  ["/shop/1.0.0/??a.js,gone.js,b.js", 200, "no-store", "/* not found: shop/1.0.0/gone.js */\na()\nb()"],
  ["/shop/1.0.0/??a.js,**//alert()//**", 200, "no-store", "/* not found: shop/1.0.0///alert()// */\na()"],
  ["/??gone.js,also.js", 404, "no-store", "/* not found: gone.js */\n/* not found: also.js */\n"],
  ["/%E0%A4%A.js", 404, "no-store", "/* not found: %E0%A4%A.js */\n"],
])("%s", async (path, status, caching, body) => {
  const response = await get(path);
  expect([response.status, response.headers["cache-control"], response.body]).toEqual([
    status,
    caching,
    body,
  ]);
  expect(response.headers["access-control-allow-origin"]).toBe("*");
});

test("only files under today's digests are cached for good, and old ones get today's content", async () => {
  const { scripts } = await marketplace.content.manifest();
  const [loader, seed] = ["rozadere", "page-seed"].map(
    (id) => scripts.find((script) => script.id === id)!.file,
  );
  // Still has the form of a digest, but not that of today's file.
  const old = loader!.replace(/[\da-f]{8}/, "0123abcd");
  const stable = "rozadere/5.0.14/rozadere.js";
  const forGood = "public, max-age=31536000";
  // Being a set, it ends with one entry only if all four URLs gave the same body.
  const bodies = new Set<string>();
  for (const [path, caching] of [
    [`/${loader}`, forGood],
    [`/${loader}?t=5.js`, forGood],
    [`/${old}`, minutes],
    [`/${stable}`, minutes],
  ]) {
    const { headers, body } = await get(path!);
    expect(headers["cache-control"], path).toBe(caching);
    bodies.add(body);
  }
  expect(bodies.size).toBe(1);
  // A combo may be kept for good only if each of its files may. One stable name, first or last,
  // brings it down to minutes.
  expect((await get(`/??${seed},${loader}`)).headers["cache-control"]).toBe(forGood);
  expect((await get(`/??${seed},${stable}`)).headers["cache-control"]).toBe(minutes);
  expect((await get(`/??${stable},${seed}`)).headers["cache-control"]).toBe(minutes);
});
test("files travel compressed, and not again when the browser still has them", async () => {
  const { headers, bytes } = await get("/shop/1.0.0/long.css", { "accept-encoding": "gzip" });
  expect(headers).toMatchObject({ "content-type": "text/css; charset=utf-8", "content-encoding": "gzip" });
  expect(gunzipSync(bytes).toString()).toMatch(/^i\{color:red\}/);
  // Sends back the etag of the first answer, as a browser does to ask whether its copy is still
  // good.
  const again = await get("/shop/1.0.0/long.css", {
    "accept-encoding": "gzip",
    "if-none-match": headers.etag,
  });
  expect([again.status, again.body.length]).toEqual([304, 0]);
});

test("a combo names a source map that leads into the sources", async () => {
  const { headers } = await get("/??shop/1.0.0/a.js,rozadere/5.0.14/rozadere.js");
  const { sections } = JSON.parse((await get(String(headers.sourcemap))).body);
  const sources = expect.arrayContaining([expect.stringMatching(/^src\/loader\//)]);
  expect(sections).toMatchObject([{ offset: { line: 1 }, map: { sources } }]);
});
