/*
 * Builds a page that shows the icons of two sprites, each above its id. The ids are read from the
 * icon objects when the page is made, but the drawings come from the sprite scripts in the
 * browser.
 */
import type { PageShell } from "../../build/pages.ts";
import { interfaceIcons } from "../../src/content/icon-sprites/interface-icons.ts";
import { productLogos } from "../../src/content/icon-sprites/product-logos.ts";
import { developerDocsHost } from "../../src/shared/settings/sites.ts";

const styles = `body { margin: 24px; font: 12px/1.4 sans-serif; color: #222 }
ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(120px, 1fr)); gap: 16px; padding: 0 }
li { display: block; text-align: center; word-break: break-all }
li svg { display: block; width: 48px; height: 48px; margin: 0 auto 6px }`;

/**
 * The reference has no file before the #, so the symbol must be in the same document; without it
 * the place stays blank and only the id shows. The drawing is hidden from screen readers, as the
 * id beside it says the same.
 */
const icon = (id: string) => `<li><svg aria-hidden="true"><use xlink:href="#${id}"/></svg>${id}</li>`;
const sprite = (name: string, icons: object) =>
  `<h2>${name}</h2><ul>${Object.keys(icons).map(icon).join("")}</ul>`;

export const page: PageShell = {
  title: "Icon sprites",
  about: "Every symbol of the two sprite scripts, with its id.",
  host: developerDocsHost,
  path: "/icons",
  // The scripts are named after the same two sprites as the lists below, and the two must be kept
  // in step.
  html: (tools) =>
    tools.document({
      title: "Icon sprites",
      lang: "en",
      styles,
      body: `<script src="${tools.scripts("icon-sprite", "logo-sprite")}"></script>
<main><h1>Icon sprites</h1>${sprite("icon-sprite", interfaceIcons())}${sprite("logo-sprite", productLogos())}</main>`,
    }),
};
