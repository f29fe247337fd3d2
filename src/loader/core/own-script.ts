import { config, readObject } from "./configuration";
import { readLiteral } from "./object-literal";
import { Config } from "./settings";

/** Applies what the script element of a file says in `data-config`; without a base, the file's directory becomes it. */
export function applyScriptSettings({ name }: { name: string }) {
  const file = new RegExp(`${name}(-debug)?\\.js`, "i");
  const script = [...document.scripts].filter(({ src }) => file.test(src)).pop();
  if (!script) return;
  const settings = readObject(readLiteral(script.getAttribute("data-config") || "{}"));
  config(settings);
  if (settings.base) return;
  const place = script.src.slice(0, script.src.search(file));
  const [folder, list = ""] = place.split(Config.comboPrefix) as [string, string?];
  config("base", folder.replace(/[^/]$/, "$&/") + list.split(Config.comboSep).pop());
}
