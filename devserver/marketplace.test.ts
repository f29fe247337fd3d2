/*
 * Tests the marketplace as a whole: its start, page headers, state, access from other sites,
 * records and front page. Most tests send requests to one shared marketplace, while those about
 * starting make their own. Several compare all records or look for a fault by name, so nothing
 * that a test records or sets may last into the next.
 */
import { execFile } from "node:child_process";
import { once } from "node:events";
import { readdirSync, readFileSync } from "node:fs";
import { connect } from "node:net";
import { join } from "node:path";
import { promisify } from "node:util";
import { expect, onTestFinished, test, vi } from "vitest";
import { root } from "../build/paths.ts";
import { Marketplace } from "./marketplace.ts";
import { startMarketplace } from "./server/client-for-tests.ts";
import { recordLines } from "./server/record-lines.ts";
import { indexByName } from "./server/service.ts";

// As `npm start` runs it.
const { marketplace, send } = startMarketplace({ localNames: true });

test("its services run in plain Node, which has no bundler behind its imports", async () => {
  // Needs a process of its own, since imports in this one go through the test runner. A failed
  // import ends it with an error code, which rejects the promise; the explicit exit keeps open
  // handles from holding it up.
  const load = `const { loadServices } = await import("./devserver/server/service.ts");
    await loadServices();
    process.exit();`;
  await promisify(execFile)(process.execPath, ["--import=tsx", "--input-type=module", "--eval", load], {
    cwd: root,
  });
});

test("a page at the URL of a service's route stops the start", async () => {
  const other = new Marketplace();
  const [page] = await other.content.pages();
  // Moves a real page to an address that the risk-control service answers. The error has to name
  // both claimants.
  vi.spyOn(other.content, "pages").mockResolvedValue([
    { ...page!, isTemplate: undefined, host: "verify.vendaro.com", path: "/flood-check" },
  ]);
  await expect(other.start()).rejects.toThrow(/flood-check \(services\/pages\).*\(services\/risk-control\)/);
});

test("two pages at one URL don't stop the start", async () => {
  const other = new Marketplace();
  const [page] = await other.content.pages();
  vi.spyOn(other.content, "pages").mockResolvedValue([page!, { ...page!, name: "copy" }]);
  // Passes when the start doesn't reject. Without the stop, this extra server would go on
  // listening.
  await other.start();
  await other.stop();
});

test("its services take their hosts from the settings, so they also serve other domains", () => {
  const folder = join(root, "devserver");
  const codeWithHost = /^(?!\s*(\/?\*|\/\/)).*["`/][\w.-]+\.(com|net)\b/gm;
  const hosts = readdirSync(folder, { recursive: true, encoding: "utf8" })
    .filter((file) => /(?<!\.test)\.ts$/.test(file))
    .flatMap((file) => readFileSync(join(folder, file), "utf8").match(codeWithHost) ?? []);
  expect(hosts).toEqual([]);
});

test("a page that is added later shows, also on a host where every path has an answer", async () => {
  const pages = await marketplace.content.pages();
  const added = { ...pages.find(({ name }) => name === "agreement")!, host: "www.lumeria.com", path: "/new" };
  const reading = vi.spyOn(marketplace.content, "pages").mockResolvedValue([...pages, added]);
  // Also runs when the expectation fails; otherwise later tests would see the added page.
  onTestFinished(() => reading.mockRestore());
  expect((await send("www.lumeria.localhost/new")).body).toContain("隐私政策");
});

test("browsers may keep a page for the way back", async () => {
  const { headers } = await send("www.coinvera.localhost/");
  expect(headers["cache-control"]).toBe("no-cache");
});

test("on the way back, browsers ask again for a page that was written for one visitor", async () => {
  const pages = await marketplace.content.pages();
  for (const { name, host, path, samples = {} } of pages.filter((page) => page.isTemplate)) {
    const [query = ""] = Object.values(samples);
    const { headers } = await send(host.replace(/\w+$/, "localhost") + path + query);
    expect(headers, name).toMatchObject({ "cache-control": "private, no-cache", vary: "*" });
  }
});

test("a gateway API or bridge call that two services claim is refused", () => {
  const claims = ["cart", "orders"].map((service) => ({ service, name: "a.b", value: 0 }));
  expect(() => indexByName("API", claims)).toThrow("by services/cart and by services/orders");
});

test("state belongs to one marketplace, until it is reset", () => {
  // The class itself is the key to its state: asking twice with it gives the same set, until the
  // reset.
  class Cart extends Set<string> {}
  marketplace.state(Cart).add("tea");
  expect([marketplace.state(Cart).size, new Marketplace().state(Cart).size]).toEqual([1, 0]);
  marketplace.reset();
  expect(marketplace.state(Cart).size).toBe(0);
});

test("it listens on the loopback address alone", async () => {
  // Another address of this machine, which a server on every interface would accept.
  const socket = connect({ host: "127.0.0.2", port: marketplace.port, timeout: 5000 });
  // A socket's timeout only raises an event. Destroying it with an error makes `once` reject
  // instead of waiting on.
  socket.on("timeout", () => socket.destroy(new Error("no such address here")));
  await expect(once(socket, "connect").finally(() => socket.destroy())).rejects.toThrow();
});

test.each([
  ["curl", "localhost:8000", {}, 200],
  ["a page of that host", "www.vendaro.localhost:8000", { origin: "http://www.vendaro.localhost:8000" }, 200],
  ["another site", "localhost:8000", { origin: "https://evil.example" }, 403],
  ["another server of this machine", "localhost:8000", { origin: "http://localhost:3000" }, 403],
  ["a sandboxed frame", "localhost:8000", { origin: "null" }, 403],
  ["a site whose name now points here", "evil.example:8000", { origin: "http://evil.example:8000" }, 403],
])("a fault posted by %s", async (_, host, headers, status) => {
  const body = JSON.stringify({ where: "rozadere", fault: { response: { body: "alert(1)" } } });
  expect((await send(`${host}/-/faults`, { headers, body })).status).toBe(status);
  // The status alone would not show that a refused fault was left unset.
  expect("rozadere" in marketplace.faults.list).toBe(status === 200);
});

test("other sites can neither write records nor read them", async () => {
  await send("stat.orvqlog.localhost/x", { headers: { origin: "https://evil.example" }, body: "a=1" });
  expect(marketplace.records.all).toEqual([]);
  // Browsers send no `Origin` with many plain GET requests, so reading is tested with
  // `sec-fetch-site`.
  const { status } = await send("localhost/-/records", { headers: { "sec-fetch-site": "cross-site" } });
  expect(status).toBe(403);
});

test("a record is printed in its collector's format, and without control characters", async () => {
  await send("record.orvqlog.localhost/buy?cna=1&gokey=item%3D7&x%1B=%1B%5B2J%C2%9B%0D%E2%80%AE%0Anext");
  const [line] = marketplace.records.all.flatMap(recordLines);
  expect(line?.replace(/^\S+ /, "")).toBe(
    String.raw`GET record.orvqlog.com/buy  item=7  x\u001b=\u001b[2J\u009b\u000d\u202e next`,
  );
});

test("a held response comes after later ones", async () => {
  const release = marketplace.faults.hold("/first");
  // Not awaited until the release, or the test would wait for a response that is being held.
  const first = send("stat.orvqlog.localhost/first");
  await send("stat.orvqlog.localhost/second");
  release();
  await first;
  expect(marketplace.records.all.map(({ path }) => path)).toEqual(["/second", "/first"]);
});

test("the front page lists pages and examples apart, each at its size", async () => {
  // Cuts the page at the heading, so that each half can be checked for what belongs in the other.
  const [pages, examples] = (await send("localhost/")).body.split("Examples</h2>");
  expect(pages).toContain(`http://pages.vendaro.localhost:${marketplace.port}/act/winter`);
  expect(pages).toContain('/act/winter" data-phone>The campaign');
  expect(pages).toContain('target="_blank">For the app only');
  expect(pages).not.toContain("/module-loader");
  expect(examples).toContain("/module-loader");
});
