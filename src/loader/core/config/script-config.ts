import type { ModuleLoader } from "../../../platform/contracts/loader";
import { readLiteral } from "./object-literal";
import { readObject } from "./settings";

/** Applies the `data-config` of a file's script element. Unless that names a base, the file's directory becomes it. */
export function applyScriptConfig(loader: ModuleLoader, fileName: string) {
  const file = new RegExp(`${fileName}(-debug)?\\.js`, "i");
  const script = [...document.scripts].filter(({ src }) => file.test(src)).pop();
  if (!script) return;
  const settings = readObject(readLiteral(script.getAttribute("data-config") || "{}"));
  loader.config(settings);
  if (settings.base) return;
  const { comboPrefix, comboSep } = loader.Config;
  // In a combo URL, the file's directory is the combo's and then what stands between the last separator and the name.
  const [directory = "", paths = ""] = script.src.slice(0, script.src.search(file)).split(comboPrefix);
  loader.config("base", directory.replace(/[^/]$/, "$&/") + paths.split(comboSep).pop());
}
