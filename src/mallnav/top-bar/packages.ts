import type { Callback } from "../../platform/tessel/module-system";
import { pageFramework } from "../../platform/tessel/page-framework";
import { localStore } from "../../shared/storage";
import { asRecord, asString, isObject, valueAt } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { frameworkVersion } from "./util/environment";
import { assetUrl, contentUrl } from "./util/urls";

/** The marketplace's shared components, and the framework's gallery. */
const packageNames = ["vndqc", "tslg"];

/** What version 1.4 of the framework has renamed or moved out. */
const movedModules = {
  sizzle: { alias: "node" },
  ajax: { alias: "io" },
  calendar: { alias: "gallery/calendar-deprecated/1.0/" },
  datalazyload: { alias: "gallery/datalazyload/1.0/" },
  switchable: { alias: "gallery/switchable/1.3.1/" },
  imagezoom: { alias: "gallery/imagezoom/1.0/" },
  waterfall: { alias: "gallery/waterfall/1.0/" },
  flash: { alias: "gallery/flash/1.0/" },
};

const aliasStorageKey = "_vndqc_alias";

export function configurePackages() {
  const framework = pageFramework();
  const version = frameworkVersion();
  if (version > 1.1) {
    const packages = packageNames.map((name) => ({
      name,
      path: assetUrl(`/${name}/`),
      ignorePackageNameInUri: true,
    }));
    framework.config({ packages });
    (window.VNDQC ||= {}).use = useComponent;
  }
  // That version doesn't know `ignorePackageNameInUri`.
  if (version === 1.2)
    framework.config({ map: packageNames.map((name) => [`/${name}/${name}/`, `/${name}/`]) });
  if (version >= 1.4) framework.config({ modules: movedModules });
}

/** Uses a shared component by its short name. The table of names is fetched once a day. */
function useComponent(name: string, callback?: Callback) {
  const framework = pageFramework();
  function use() {
    const id = asString(valueAt(window._vndqc_alias, name));
    if (id) framework.use(id, callback);
    else console.error(`VNDQC: no component is named ${name}`);
  }

  const today = new Date();
  const dayKey = [today.getFullYear(), today.getMonth(), today.getDate()].join("-");
  window._vndqc_alias ||= asRecord(parseJson(localStore.get(aliasStorageKey)))[dayKey];
  if (isObject(window._vndqc_alias)) return use();

  framework.getScript(contentUrl("/go/act/vndqc/alias.php"), () => {
    use();
    localStore.set(aliasStorageKey, JSON.stringify({ [dayKey]: window._vndqc_alias }));
  });
}
