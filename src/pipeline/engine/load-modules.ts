type Exports = any;

/** Module id to what that module exports. */
export type Modules = Record<string, Exports>;

/** The page's module loader: hands over the exports in the order of the ids, or the records that failed. */
export type PageRequire = (
  ids: string[],
  then: { success(...exports: Exports[]): void; error(...failed: { id: string }[]): void },
) => void;

/** Gives the exports of those modules that can be had. */
export type LoadModules = (ids: string[]) => Promise<Modules>;

/**
 * Loads modules in as few requests as the page's loader can. To that loader one bad module spoils the whole
 * request; here it is only missing from the result.
 */
export function createModuleLoader(request: PageRequire): LoadModules {
  const unavailable = new Set<string>();

  return async function load(ids): Promise<Modules> {
    const wanted = ids.filter((id, at) => ids.indexOf(id) === at && !unavailable.has(id));
    // The loader calls nobody back for an empty list.
    if (!wanted.length) return {};
    const { exports, failed } = await new Promise<{ exports?: Exports[]; failed: string[] }>((resolve) =>
      request(wanted, {
        success: (...exports) => resolve({ exports, failed: [] }),
        error: (...records) => resolve({ failed: records.map(({ id }) => id) }),
      }),
    );
    const found: Modules = {};
    if (exports) {
      wanted.forEach((id, at) => {
        found[id] = exports[at];
      });
      return found;
    }
    const bad = wanted.length === 1 ? wanted : wanted.filter((id) => failed.includes(id));
    for (const id of bad) unavailable.add(id);
    if (bad.length) return load(wanted);
    // Something that one of them requires has failed; only asking for each alone tells which.
    return Object.assign(found, ...(await Promise.all(wanted.map((id) => load([id])))));
  };
}

/** What a module offers: its default export, or else the module itself. */
export const mainExport = (exports: Exports) => exports?.default ?? exports;
