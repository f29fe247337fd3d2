import type { PageTools } from "../../build/pages.ts";
import type { PageKind } from "../../build/published.ts";
import type { Marketplace } from "../../devserver/marketplace.ts";
import type { AppName } from "../../devserver/services/apps/apps.ts";
import { appScriptTag } from "../../devserver/services/apps/show-in-app.ts";

/** Markup, or a function that writes it with the tools that page shells get (script URLs by id, seeds). */
type Markup = string | ((tools: PageTools) => string);

/** A document with nothing on it but what a test names. Its parts stand in the order of these fields. */
export interface BarePage {
  /** Any host, http or https. Default: http://www.vendaro.com/bare */
  url?: string;
  head?: Markup;
  /** JavaScript that runs before all of ours. */
  before?: string;
  /** Ids of built scripts. */
  scripts?: string[];
  /** Ids of built modules that the page can `require`. The loader and their seed come with them. */
  seed?: string[];
  /** Like `seed`, but loaded when the page is handed over: the global `modules` holds their exports by id. */
  modules?: string[];
  /** Chooses among the releases of a module that has several. */
  pageKind?: PageKind;
  body?: Markup;
}

export function renderBarePage({ content }: Marketplace, page: BarePage, app?: AppName) {
  const { head = "", before = "", scripts = [], seed = [], modules = [], pageKind, body = "" } = page;
  const moduleIds = [...seed, ...modules];
  const scriptIds = new Set([...scripts, ...(moduleIds.length ? ["rozadere"] : [])]);

  const html = (tools: PageTools) => {
    const write = (markup: Markup) => (typeof markup === "string" ? markup : markup(tools));
    const bodyMarkup = write(body);
    return [
      '<!doctype html><html><head><meta name="viewport" content="width=device-width">',
      '<link rel="icon" href="data:,">',
      app && appScriptTag(app),
      write(head),
      before && `<script>${before}</script>`,
      ...[...scriptIds].map((id) => `<script src="${tools.scripts(id)}"></script>`),
      moduleIds.length && `<script>require.config(${tools.inline(tools.seed(moduleIds, pageKind))})</script>`,
      "</head>",
      // A test may bring its own <body>, for its attributes.
      /^\s*<body\b/.test(bodyMarkup) ? bodyMarkup : `<body>${bodyMarkup}`,
    ]
      .filter(Boolean)
      .join("");
  };
  return content.renderPage({
    name: "bare",
    title: "Bare page",
    about: "",
    host: "",
    path: "",
    isExample: true,
    html,
  });
}

/** Page script that settles when the modules have loaded. */
export const requireModules = (ids: string[]) => `new Promise((resolve, reject) => {
  const fail = (...modules) => reject(new Error("Not loaded: " + modules.map(({ id }) => id)));
  const ids = ${JSON.stringify(ids)};
  require(ids, (...values) => {
    window.modules = Object.fromEntries(ids.map((id, index) => [id, values[index]]));
    resolve();
  }, fail);
})`;
