import { html, type Route, type Service } from "../../server/api.ts";
import { showInApp } from "../apps/show-in-app.ts";

/** The shells of `pages/` and `examples/`, each at the URL that it names. */
export const service: Service = {
  routes: async ({ content }) => [
    // Two pages at one URL need one route, and say so there.
    ...new Map(
      (await content.pages())
        .filter((page) => !page.isTemplate)
        .map(({ host, path }) => [host + path, pageRoute(host, path)]),
    ).values(),
    // A page that has been added since.
    pageRoute("*", "/*"),
  ],
};

const pageRoute = (host: string, path: string): Route => ({
  host,
  path,
  async handle(request, { content }) {
    // Looked up again, so that a reload shows a change in the shell.
    const page = await content.pageAt(request.url);
    if (!page) return undefined;
    // As in production: browsers would load a page that they may not store anew at each "Back".
    const headers = { "cache-control": "no-cache" };
    return html(showInApp(request, await content.renderPage(page)), { headers });
  },
});
