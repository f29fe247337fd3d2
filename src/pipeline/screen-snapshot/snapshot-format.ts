// What the plugin that writes a snapshot and the shell's script that reads it agree on.
import { valueAt } from "../../shared/values/objects";

const keyPrefix = "LUMERIA_IMPORT_SNAPSHOT_";
/** Behind a snapshot's key: when it expires, in epoch milliseconds. */
export const expirySuffix = "_EXPIRETIME";

const keyEscapes: Record<string, string> = {
  "&": "&amp;",
  ">": "&gt;",
  "<": "&lt;",
  '"': "&quot;",
  "'": "&#39;",
};

/** Pages that share one id are told apart by a part of their query. */
export function storageKey(pageId: unknown) {
  const usesPathKey = valueAt(window.__pageSettings, "snapshotConfig", "usePathKey");
  const pathKey = usesPathKey ? /zvh_pid=([^&]*)/.exec(location.search)?.[1] : undefined;
  return keyPrefix + String(pathKey ?? pageId).replace(/[&><"']/g, (sign) => keyEscapes[sign] ?? sign);
}

export interface StoredSnapshot {
  html: string;
  /** "ssr": the server's markup, which the page takes over. "csr": a copy that lies over the page until it renders. */
  type: "ssr" | "csr";
  // The style attributes of <html> and <body>.
  rootStyle: string | null;
  bodyStyle: string | null;
}

declare global {
  interface Window {
    /** A snapshot lay over the page, this many milliseconds after the navigation started. */
    snapshot?: unknown;
    cacheHtmlRenderTime?: number;
    /** The visitor tapped it. */
    __snapshot_click__?: boolean;
  }
}
