const attributeNames = ["id", "charset", "nonce", "crossorigin", "integrity"] as const;

export interface ScriptOptions {
  id?: string;
  charset?: string;
  nonce?: string;
  /** Request the script in cross-origin mode, by default the anonymous one. */
  crossorigin?: boolean | string;
  /** The script runs only if it has this digest ("sha384-…"). Needs `crossorigin` on another host. */
  integrity?: string;
}

/**
 * Adds a script to the page; the promise fulfils when it has run and rejects when it can't be loaded. One that hasn't
 * run after `timeoutMs` counts as that, though it still may.
 */
export function addScript(url: string, options: ScriptOptions = {}, timeoutMs?: number) {
  const element = document.createElement("script");
  const loaded = new Promise<void>((resolve, reject) => {
    const fail = () => reject(new Error(`script not loaded: ${url}`));
    element.onload = () => resolve();
    element.onerror = fail;
    if (timeoutMs) setTimeout(fail, timeoutMs);
  });
  for (const name of attributeNames) {
    const value = options[name];
    if (value) element.setAttribute(name, value === true ? "" : value);
  }
  element.src = url;
  (document.head || document.documentElement).appendChild(element);
  return { element, loaded };
}

/** Keeps a script that is still loading from running. Removing it wouldn't; moving it to another document does. */
export function cancelScript(element: HTMLElement) {
  document.implementation.createHTMLDocument("").adoptNode(element);
}
