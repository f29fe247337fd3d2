// The loader's own script: creates the page's one loader and puts it where pages look for it.
import release from "release:rozadere";
import { oldBrowserAliases } from "../../platform/modules/aliases";
import { Loader } from "./loader";
import { shimConsole } from "./page/console-shim";
import { installGlobals } from "./page/install-globals";

shimConsole();

const loader = new Loader(release);
loader.init({ name: "rozadere" });
loader.config("combine", true);
installGlobals(loader);

const { ie } = loader.Loader.Utils;
if (ie && ie < 10) loader.config("alias", oldBrowserAliases());
