export interface ScriptOptions {
  id?: string;
  /** Request the script in anonymous cross-origin mode. */
  crossorigin?: boolean;
  /** The script runs only if it has this digest ("sha384-…"). Needs `crossorigin` on another host. */
  integrity?: string;
}

/** Adds a script to the page; the promise fulfils when it has run and rejects when it can't be loaded. */
export function addScript(url: string, { id, crossorigin, integrity }: ScriptOptions = {}) {
  const element = document.createElement("script");
  const loaded = new Promise<void>((resolve, reject) => {
    element.onload = () => resolve();
    element.onerror = () => reject(new Error(`script not loaded: ${url}`));
  });
  element.async = true;
  if (id) element.id = id;
  if (crossorigin) element.crossOrigin = "anonymous";
  if (integrity) element.integrity = integrity;
  element.src = url;
  (document.head || document.documentElement).appendChild(element);
  return { element, loaded };
}

/** Keeps a script that is still loading from running. Removing it wouldn't; moving it to another document does. */
export function cancelScript(element: HTMLElement) {
  document.implementation.createHTMLDocument("").adoptNode(element);
}
