// The loader's own script: reads the page's first settings and puts the loader where pages look for it.
import "./console-shim";
import { ie } from "./browser-flags";
import { loader } from "./loader";
import { oldBrowserAliases } from "./old-browser-aliases";
import { page } from "./page";
import { define, require } from "./page-globals";

loader.config("packages", { core: { base: ".", filter: "" } });
loader.init({ name: "rozadere" });
loader.config("combine", true);

Object.assign(page, { rozadere: loader, require, define });
if (!page.TESSEL || page.TESSEL.isRozadere) page.TESSEL = loader;
if (ie! < 10) loader.config("alias", oldBrowserAliases);
