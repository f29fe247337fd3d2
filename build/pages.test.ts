import { afterEach, expect, test, vi } from "vitest";
import { loadFresh } from "./load-fresh.ts";
import { toLocalHosts } from "./local-hosts.ts";
import { type PageShell, readPages, renderPage } from "./pages.ts";

vi.mock("./load-fresh.ts", { spy: true });
afterEach(() => vi.mocked(loadFresh).mockRestore());

const page: PageShell = { title: "New", about: "", host: "new.com", path: "/", html: () => "" };
const shell = "pages/agreement/shell.ts";

test.each([
  ["exports nothing", {}, `${shell}: It exports neither \`page\` nor \`pages\`.`],
  [
    "is at the URL of another page",
    { page: { ...page, host: "pages.vendaro.com", path: "/act/winter" } },
    "The pages agreement and channel-marketplace have one URL: pages.vendaro.com/act/winter",
  ],
  [
    "has no full path",
    { page: { ...page, path: "new" } },
    `${shell}: agreement needs a host, and a path that begins with "/".`,
  ],
  ["has the name of another page", { pages: { portal: page } }, "Two pages are named portal"],
  [
    "asks for a module that doesn't exist",
    { page: { ...page, html: (tools) => String(tools.seed(["@orvq/pmod-gone/index"])) } },
    `${shell}: It asks for the module @orvq/pmod-gone/index, which nothing publishes.`,
  ],
] satisfies [string, { page?: PageShell; pages?: Record<string, PageShell> }, string][])(
  "a shell that %s is refused by name",
  async (_, exported, message) => {
    // The override has to call the real function for other files; the mocked import would call the
    // override again without end.
    const { loadFresh: load } = await vi.importActual<typeof import("./load-fresh.ts")>("./load-fresh.ts");
    vi.mocked(loadFresh).mockImplementation((file, plugins) =>
      file.replaceAll("\\", "/").endsWith(shell) ? Promise.resolve(exported) : load(file, plugins),
    );
    const render = async () => {
      // With an empty manifest, real pages that ask for a script or module would fail too, so only
      // the page under test is rendered.
      const pages = (await readPages()).filter(({ host }) => host === page.host);
      await Promise.all(pages.map((one) => renderPage(one, { scripts: [], modules: [] })));
    };
    await expect(render()).rejects.toThrow(message);
  },
);

test("a new page whose shell can't be read has links with a port, as all have on this machine", async () => {
  // `pages.ts` remembers the pages it last read. Evaluated anew, it has none to fall back on.
  // `load-fresh.ts` is imported again with it, since the new `pages.ts` calls that instance.
  vi.resetModules();
  const [fresh, { readPages }] = await Promise.all([import("./load-fresh.ts"), import("./pages.ts")]);
  vi.mocked(fresh.loadFresh).mockRejectedValue(new Error("Unexpected token"));
  const [page] = await readPages({ keepsBroken: true });
  expect(toLocalHosts(page!.host, 8000)).toMatch(/:8000$/);
});
