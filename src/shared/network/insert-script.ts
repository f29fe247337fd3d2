import { addScript, type ScriptOptions } from "./script-element";

interface InsertOptions extends ScriptOptions {
  onload?(): void;
  onerror?(): void;
}

/** Loads a script without blocking, from before the page's first one. */
export function insertScript(src: string, options: InsertOptions = {}) {
  const { onload, onerror = () => {} } = options;
  const first = document.scripts[0];
  const { element, loaded } = addScript(src, options);
  first?.before(element);
  loaded.then(onload, onerror);
}
