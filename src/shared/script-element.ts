export interface ScriptOptions {
  id?: string;
  /** Request the script in anonymous cross-origin mode. */
  crossorigin?: boolean;
}

/** Adds a script to the page; the promise fulfils when it has run and rejects when it can't be loaded. */
export function addScript(url: string, { id, crossorigin }: ScriptOptions = {}) {
  const element = document.createElement("script");
  const loaded = new Promise<void>((resolve, reject) => {
    element.onload = () => resolve();
    element.onerror = () => reject(new Error(`script not loaded: ${url}`));
  });
  element.async = true;
  if (id) element.id = id;
  if (crossorigin) element.crossOrigin = "anonymous";
  element.src = url;
  (document.head || document.documentElement).appendChild(element);
  return { element, loaded };
}
