import { expect, test, vi } from "vitest";
import { Compiler } from "../../build/compile.ts";
import { Content } from "./content.ts";

test("a module that can't be compiled costs only the pages that use it, and they say why", async () => {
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
  for (const code of [script, styles]) expect(code).toContain("can't be compiled");
});
