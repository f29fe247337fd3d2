import type { FetchRecord, ModuleLoader, ModuleRecord } from "../../../platform/contracts/loader";
import { singleFile } from "../../../platform/modules/combo-urls";
import { fail } from "../modules/initialisation";
import { addModule, isDefined } from "../modules/registry";
import { LOADING } from "../modules/status";

/** Fetches files side by side, and resumes the requests that wait for their modules. */
export function fetchBatch(loader: ModuleLoader, files: FetchRecord[]) {
  const { Config, Env } = loader;
  let pendingFiles = files.length;
  for (const { mods } of files) for (const module of mods) module.batch = files;
  files.forEach(fetchFile);

  /** A module that has been retried since is the later batch's business. */
  function isMissing(module: ModuleRecord) {
    return !isDefined(module) && module.batch === files;
  }

  function fetchFile(file: FetchRecord) {
    const { combine, charset, mods } = file;
    if (!combine) for (const module of mods) module.singleTries ||= 1;
    const success = () => {
      for (const module of mods) {
        if (module.getType() === "css") addModule(loader, module.id, () => {});
        else {
          if (Env.anonymous && !combine) addModule(loader, module.id, ...Env.anonymous);
          Env.anonymous = undefined;
        }
      }
      onFileEnd(mods);
    };
    Config.loadModsFn(file, {
      success,
      error: () => onFileEnd(mods),
      timeout: Config.timeout,
      charset,
      attrs: {},
    });
  }

  function onFileEnd(mods: ModuleRecord[]) {
    // One missing or unparsable file takes its whole combo along. Fetched singly, it costs only itself.
    const lost = mods.length > 1 ? mods.filter(isMissing) : [];
    pendingFiles += lost.length;
    for (const module of lost) fetchFile(singleFile(module, Config));
    // A file may define modules that another one was asked for, so none fails before all files have ended.
    if (!--pendingFiles) failMissing();
    for (const module of mods) module.flush();
  }

  function failMissing() {
    for (const { mods, uri } of files) {
      for (const module of mods.filter(isMissing)) {
        const message = `${module.id} is not loaded! can not find module in uri: ${uri}`;
        console.error(message);
        fail(loader, module, "load", message);
      }
    }
    for (const { mods } of files) for (const module of mods) module.flush();
  }
}

/** By then a retried style sheet hangs again. */
const stylesLimitMs = 3000;

/**
 * Plain content is better than none: what needs a style sheet that can't be had this time either does without. The
 * link stays in the document, so the styles may still come.
 */
function fetchStyles(loader: ModuleLoader, module: ModuleRecord, file: FetchRecord) {
  const goOn = () => {
    if (!isDefined(module)) addModule(loader, module.id, () => {});
    module.flush();
  };
  module.batch = undefined;
  loader.Config.loadModsFn(file, { success: goOn, error: goOn, charset: file.charset, attrs: {} });
  setTimeout(goOn, stylesLimitMs);
}

/** Fetches modules again, each by itself. */
export function fetchAgain(loader: ModuleLoader, modules: ModuleRecord[]) {
  for (const module of modules) module.status = LOADING;
  for (const module of modules) {
    const file = singleFile(module, loader.Config);
    const type = module.getType();
    module.singleTries = (module.singleTries || 0) + 1;
    // Browsers have a further request for a URL wait for one that hangs, or answer it with an earlier failure.
    if (module.singleTries > 1) file.uri += `?t=again${module.singleTries}.${type}`;
    if (type === "css") fetchStyles(loader, module, file);
    else fetchBatch(loader, [file]);
  }
}
