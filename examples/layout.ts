/*
 * Turns an example's title, introduction and content into a page shell with a common header and
 * style sheet. The content is asked for its parts each time the page's html is made.
 */
import type { DocumentParts } from "../build/document.ts";
import type { PageShell, PageTools } from "../build/pages.ts";
import { marketplaceDomain } from "../src/shared/settings/sites.ts";
import layoutStyles from "./layout.css?inline";

interface Example extends Pick<PageShell, "title" | "about" | "path"> {
  /**
   * Leaves out the title, which comes from the example itself, so that the heading and the
   * document's title agree.
   */
  content(tools: PageTools): Omit<DocumentParts, "title">;
}

/** An example's page: its title and what it is about, then its own content. */
export function examplePage({ title, about, path, content }: Example): PageShell {
  return {
    title,
    about,
    host: `www.${marketplaceDomain}`,
    path,
    html(tools) {
      // The empty default keeps the word undefined out of the joined style sheet.
      const { styles = "", body, ...parts } = content(tools);
      // The example's parts are spread first, so they cannot replace the title or language; its
      // styles follow the layout's and win where rules weigh the same.
      return tools.document({
        ...parts,
        title,
        lang: "en",
        styles: layoutStyles + styles,
        body: `<header><h1>${title}</h1><p>${about}</p></header>\n${body}`,
      });
    },
  };
}
