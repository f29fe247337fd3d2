import { html } from "../../../../devserver/server/api.ts";
import { showInApp } from "../../../../devserver/services/apps/show-in-app.ts";
import { AddedDataPages } from "../../../../devserver/services/page-data/api.ts";
import type { ModuleInfo, PageDocument } from "../../../../src/pagedata/api.ts";
import { type OlderPage, olderPageDocument } from "../../../../src/render/shell/older-page.ts";
import type { PageOptions, TestPage } from "../../../support/browser.ts";
import { eventually, type openMarketplace } from "../../../support/index.ts";

const location = { host: "pages.lumeria.com", path: "/wow/test/upr" };
export const testUrl = `https://${location.host}${location.path}`;

/** A module of the page: its id, the name of its code, its data, and more of its descriptor. */
export type TestModule = [id: string, name: string, data?: object, descriptor?: Partial<ModuleInfo>];

/** A module whose code is named "list", with the words of `texts` as its data. */
export const list = (id: string, texts: string, descriptor = {}): TestModule => [
  id,
  "list",
  { texts: texts.split(" ").filter(Boolean) },
  descriptor,
];

interface TestPageSetup extends Partial<OlderPage> {
  modules: TestModule[];
  /** Script that defines the modules' code, with `defineModule(name, exports)`. */
  code?: string;
  /** Further members of the first screen. */
  document?: PageDocument;
  modulesPerScreen?: number;
}

export const titled = (floorTitle: string) => ({ settings: { floorTitleEnable: "true", floorTitle } });

/** Serves an older page with a test's own modules, from the real shell and the real page-data service. */
export function olderPages(
  site: ReturnType<typeof openMarketplace>,
  defaults: Pick<OlderPage, "kind"> & { code: string },
) {
  const { marketplace } = site;

  function servePage(setup: TestPageSetup) {
    const { modules, code = "", document, modulesPerScreen = 10 } = setup;
    const dataPages = marketplace.state(AddedDataPages);
    dataPages.clear();
    dataPages.add({
      ...location,
      modulesPerScreen,
      describe: () => ({
        seed: { packages: { test: { path: "//g.orvqcdn.com/test/", ignorePackageNameInUri: true } } },
        ...document,
        pageInfo: { title: "Test", spma: "a1", spmb: "b2", ...document?.pageInfo },
        modules: modules.map(([uuid, name, , more]) => ({ uuid, name, fullName: `test/${name}`, ...more })),
        data: Object.fromEntries(modules.map(([id, , data]) => [id, { ...data }])),
      }),
    });

    const definitions = `<script>
      window.events = [];
      for (const name of ["onFirstScreenDomReady", "onFirstScreenReady", "onFellowScreenEnd"]) {
        addEventListener(name, () => events.push(name));
      }
      function defineModule(name, factory) { define("test/" + name + "/index", factory); }
      ${defaults.code}${code}</script>`;
    const shell = { kind: defaults.kind, title: "Shell", device: "phone", pageId: "100", ...setup } as const;
    marketplace.addRoute({
      ...location,
      async handle(request, { content }) {
        const page = { ...location, name: "test", title: "", about: "", isExample: true };
        const markup = await content.renderPage({
          ...page,
          html: (tools) => olderPageDocument(tools, shell),
        });
        const start = /<script src="[^"]*-page-start/;
        return html(
          showInApp(
            request,
            markup.replace(start, (tag) => definitions + tag),
          ),
        );
      },
    });
  }

  /** The page stays on its first screen until `finishLoading` is called. */
  async function openOlderPage(
    setup: TestPageSetup,
    { query = "", ...options }: PageOptions & { query?: string } = {},
  ) {
    const slowImage = "/goods/orange.svg?slow";
    const finishLoading = marketplace.faults.hold(slowImage);
    servePage({ ...setup, footer: `<img hidden src="//img.orvqcdn.com${slowImage}">` });
    const page = await site.openPage(testUrl + query, { device: "android", waitUntil: "commit", ...options });
    return { page, finishLoading };
  }

  return { servePage, openOlderPage };
}

export const rowsOf = (page: TestPage) => page.locator(".row").allTextContents();

export const eventsOf = (page: TestPage) => page.evaluate<string[]>("window.events || []");

export const lastScreenOf = (page: TestPage) =>
  eventually(() => eventsOf(page)).toContain("onFellowScreenEnd");

/** `eventually` for a page whose clock is paused: short timers run, and the page's timeouts are never reached. */
export const beforeTimeouts = <Value>(page: TestPage, read: () => Promise<Value>) =>
  eventually(() => page.clock.runFor(5).then(read));
