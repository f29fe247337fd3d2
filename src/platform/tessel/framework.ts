/*
 * Assembles one framework object out of the language helpers, the module functions and the
 * page-facing parts. All are assigned onto a single object that the module system already holds,
 * so factories and callbacks get the complete framework. The same parts are then registered as
 * modules, which lets `use` and `require` find them by id without fetching.
 */
import { whenParsed } from "../../shared/async/page-ready";
import { globalsByName } from "../../shared/runtime";
import { asRecord } from "../../shared/values/objects";
import { readBrowserFlags } from "../modules/browser-flags";
import { normalizePath, resolveRelative } from "../modules/ids";
import { Cookie } from "./cookie";
import { coreAliases } from "./core-aliases";
import { DOM } from "./dom";
import { eventTarget } from "./event-target";
import { eventModule } from "./events";
import { helpers, namespace } from "./helpers";
import { IO, jsonp } from "./io";
import { type Callback, createModuleSystem } from "./module-system";
import { all, nodeModule, one } from "./node";
import { frameworkRelease } from "./release";
import { Anim, Base } from "./small-modules";

export type Tessel = ReturnType<typeof createFramework>;

function readUserAgent() {
  const { webkit, gecko, trident, ie } = readBrowserFlags();
  const { userAgent } = navigator;
  // The Apple devices are tested first, so a user agent that names both systems counts as "apple".
  // "other" needs "Mobile" without either system; a desktop browser gets undefined.
  const system = /iPhone|iPad|iPod/.test(userAgent)
    ? "apple"
    : /Android/i.test(userAgent)
      ? "android"
      : undefined;
  return { webkit, gecko, trident, ie, mobile: system || (/Mobile/.test(userAgent) ? "other" : undefined) };
}

export function createFramework() {
  // Handed on while still empty. `Object.assign` below fills and returns this very object, so
  // `self` and `framework` are one; a copy would leave factories with an empty framework.
  const self = {};
  const modules = createModuleSystem(self);

  const framework = Object.assign(self, helpers, modules, {
    version: frameworkRelease,
    UA: readUserAgent(),
    DOM,
    Event: eventModule,
    EventTarget: eventTarget,
    Node: nodeModule,
    one,
    all,
    Cookie,
    IO,
    jsonp,
    JSON,
    Uri: URL,
    Path: { normalize: normalizePath, resolve: resolveRelative },

    /** Calls back once the document is parsed; at once when it already is. */
    ready(callback: Callback) {
      whenParsed(() => callback(self));
    },
    log(message: unknown, level: "log" | "info" | "warn" | "error" = "log"): void {
      // Not `modules.Config`: on our loader the framework takes over the loader's settings.
      if (framework.Config.debug) console[level](message);
    },
    /** The global of that name, created if need be, with `add` and `use` on the framework's one registry. */
    app(name: string): object {
      // Read from `self` at the time of the call, so an `add` or `use` that a page has replaced is
      // the one passed on.
      const { add, use } = asRecord(self);
      // `namespace` works on its `this`, so on this object it creates members of the app, not of
      // the framework.
      return Object.assign(asRecord((globalsByName[name] ||= {})), { add, use, namespace });
    },
  });

  const { UA: ua, Uri: uri, Path: path } = framework;
  const builtIn = {
    dom: DOM,
    event: eventModule,
    node: nodeModule,
    cookie: Cookie,
    io: IO,
    json: JSON,
    anim: Anim,
    base: Base,
    ua,
    uri,
    path,
  };
  for (const [id, exports] of Object.entries(builtIn)) modules.add(id, () => exports);
  // Has to follow the loop above: `config` changes only records that are still in INIT, so an
  // entry with the id of a built-in module leaves that module as it is.
  modules.config({ modules: coreAliases });
  return framework;
}
