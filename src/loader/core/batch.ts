import { type FetchRecord, getComboUris } from "./combo-addresses";
import { claimDefinition } from "./definition";
import { fail } from "./initialisation";
import type { Module } from "./module-record";
import { addModule } from "./registry";
import { Config } from "./settings";
import { LOADING, UNLOADED } from "./status";

/** Fetches modules that are not yet on their way, all files at once. */
export function fetchBatch(modules: Module[]) {
  const fresh = modules.filter(({ status }) => status === UNLOADED);
  for (const module of fresh) module.status = LOADING;
  const files = getComboUris(fresh);
  for (const type in files) fetchFiles(type, files[type]!);
}

function fetchFiles(type: string, files: FetchRecord[]) {
  let open = files.length;
  // A file may define modules that another one was asked for, so they are judged when all have ended.
  const end = () => {
    if (--open) return;
    for (const { mods, uri } of files) {
      for (const module of mods) {
        if (module.factory !== undefined) continue;
        const message = `${module.id} is not loaded! can not find module in uri: ${uri}`;
        console.error(message);
        fail(module, "load", message);
      }
    }
    for (const { mods } of files) for (const module of mods) module.flush();
  };
  for (const file of files) {
    const { combine, charset, mods } = file;
    const success = () => {
      if (type === "css") for (const { id } of mods) addModule(id, () => {});
      else if (!combine) claimDefinition(mods[0]!.id);
      end();
    };
    Config.loadModsFn(file, { success, error: end, timeout: Config.timeout, charset, attrs: {} });
  }
}
