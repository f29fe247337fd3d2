/*
 * Checks that a broken source costs only the pages that depend on it and that the error names the
 * cause. Each test replaces one build function with a version that fails or misdirects for chosen
 * files, then asks a Content both for affected pages and for one that must still render. The port
 * function makes Content read its sources again on each call instead of keeping the first result.
 */
import { expect, test, vi } from "vitest";
import { Compiler } from "../../build/compile.ts";
import { loadFresh } from "../../build/load-fresh.ts";
import type { NamedPage } from "../../build/pages.ts";
import { Content } from "./content.ts";

// Spying keeps the real function in place until a test gives it another implementation.
vi.mock("../../build/load-fresh.ts", { spy: true });

test("a module that can't be compiled costs only the pages that use it, and they say why", async () => {
  // Taken before the spy replaces it; calling the method through the prototype inside the mock
  // would recurse.
  const compile = Compiler.prototype.compile;
  vi.spyOn(Compiler.prototype, "compile").mockImplementation(function (this: Compiler, item, all) {
    if (/pcom-ark-url|pmod-origin-story/.test(item.id)) throw new Error("Unexpected token");
    return compile.call(this, item, all);
  });
  // As `npm start` has it.
  const content = new Content(() => 8000);
  const pages = await content.pages();
  const render = (name: string) => content.renderPage(pages.find((page) => page.name === name)!);

  expect(await render("service-market")).toContain("<html");
  await expect(render("channel-marketplace")).rejects.toThrow(
    /src.shared.urls.url\.ts can't be compiled.*Unexpected token/s,
  );
  // Page data names this one, so the page is there, and its console and its top say it.
  const [script, styles] = await content.files(
    ["index.js", "index.css"].map((file) => `@orvq/pmod-origin-story/1.0.0/${file}`),
  );
  // With a port, a compile error becomes the file's code instead of a rejection, in a form that
  // suits scripts or styles.
  for (const code of [script, styles]) expect(code).toContain("can't be compiled");
});

test("a shell that can't be read costs only its own pages, and they say why", async () => {
  const { loadFresh: load } =
    await vi.importActual<typeof import("../../build/load-fresh.ts")>("../../build/load-fresh.ts");
  const breakShell = () =>
    vi.mocked(loadFresh).mockImplementation((file, plugins) => {
      if (/pages.mall.shell/.test(file)) throw new Error("activity.css:1:2: Unexpected token");
      return load(file, plugins);
    });
  const content = new Content(() => 8000);
  // Pages are looked up anew for each render, so a shell broken in between is noticed.
  const render = async (name: string) =>
    content.renderPage((await content.pages()).find((page) => page.name === name)!);

  // Rendering once beforehand shows that the later failure comes from the broken shell alone.
  await expect(render("mall-home")).resolves.toContain("<html");
  breakShell();
  await expect(render("mall-home")).rejects.toThrow("activity.css:1:2");
  await expect(render("service-market")).resolves.toContain("<html");
});

test("a copied page folder costs only the copy and its original, and they say why", async () => {
  const { loadFresh: load } =
    await vi.importActual<typeof import("../../build/load-fresh.ts")>("../../build/load-fresh.ts");
  // An example's folder stands in for the copy.
  vi.mocked(loadFresh).mockImplementation((file, plugins) =>
    load(file.replace(/examples.hybrid/, "pages/service-market"), plugins),
  );
  const content = new Content(() => 8000);
  // Listing the pages succeeds despite the double; only looking up the shared URL or rendering
  // either page is refused.
  const pages = await content.pages();
  const pageOf = (name: string) => pages.find((page) => page.name === name)!;
  const pageAt = ({ host, path }: NamedPage) => content.pageAt(new URL(`https://${host}${path}`));

  await expect(pageAt(pageOf("hybrid"))).rejects.toThrow("service-market and hybrid have one URL");
  for (const name of ["service-market", "hybrid"])
    await expect(content.renderPage(pageOf(name))).rejects.toThrow("is published twice");
  await expect(pageAt(pageOf("agreement"))).resolves.toMatchObject({ name: "agreement" });
  await expect(content.renderPage(pageOf("agreement"))).resolves.toContain("<html");
});
