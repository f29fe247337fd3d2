export interface ScriptOptions {
  id?: string;
  /** Request the script in anonymous cross-origin mode. */
  crossorigin?: boolean;
}

/** Adds a script to the page; the promise tells when it has run or rejects when it can't be loaded. */
export function addScript(address: string, { id, crossorigin }: ScriptOptions = {}) {
  const element = document.createElement("script");
  const loaded = new Promise<void>((resolve, reject) => {
    element.onload = () => resolve();
    element.onerror = () => reject(new Error(`script not loaded: ${address}`));
  });
  element.async = true;
  if (id) element.id = id;
  if (crossorigin) element.crossOrigin = "anonymous";
  element.src = address;
  (document.head || document.documentElement).appendChild(element);
  return { element, loaded };
}
