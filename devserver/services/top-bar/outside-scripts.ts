// Other teams' scripts that the bar loads, in any version. `fakes/` has those that it calls.
import { assetsHost, dailyAssetsHost } from "../../../src/shared/settings/cdn.ts";
import { olderStaticHosts } from "../../../src/shared/settings/mall.ts";
import { file, type Route, type ServiceRequest, script } from "../../server/api.ts";

const host = [assetsHost, dailyAssetsHost, olderStaticHosts.plain];

const fake = (name: string) => file(`./fakes/${name}`, import.meta.url);
/**
 * The source is needed as a string, because `componentModule` puts it inside a function.
 */
const fakeSource = async (name: string) => String((await fake(`${name}.js`)).body);

/** The bodies of the shared components' factories, by the path without the version. */
const components: Record<string, () => Promise<string> | string> = {
  "umpp/index": () => "TESSEL.namespace('VNDQC').umpp = { init() {}, destroy() {} };",
  "notiqo/index": () => fakeSource("message-centre"),
  "mini-login/index": () => fakeSource("login-popup"),
  "search-suggest/index": () => fakeSource("suggestions"),
  "search-suggest/plugin/history": () => "module.exports = class {};",
  "search-suggest/plugin/bts": () => "module.exports = class { getBucket() { return 7; } };",
  "vndqar/index": () => fakeSource("side-bar"),
  "tracker/index": () => "",
  "browser-updater/index": () =>
    "exports.show = () => document.body.prepend('你的浏览器版本过低，请升级。');",
};

export const outsideScriptRoutes: Route[] = [
  { host, path: "/vndq/mini-cart/:version/index-min.js", handle: () => fake("cart-panel.js") },
  { host, path: "/vndq/tracker/:version/index.js", handle: () => fake("error-tracker.js") },
  { host, path: "/vndqc/webchvq/:version/webchvq-min.js", handle: () => script("window.Light = {};") },
  { host, path: "/vndqc/search-suggest/:version/new_suggest.css", handle: () => fake("suggestions.css") },
  { host, path: "/vndqc/*", handle: serveComponents },
];

/**
 * Serves one component by its path, or several in one script. For `/vndqc/??a.js,b.js` the search
 * is `??a.js,b.js`; split at the question marks, its third part is the list. With no such part,
 * the path after `/vndqc/` is the only one.
 */
async function serveComponents({ url, params }: ServiceRequest) {
  const [, , combo] = url.search.split("?");
  const paths = combo?.split(",") ?? [params["*"] ?? ""];
  const modules = await Promise.all(paths.map(componentModule));
  // One unknown component leaves the whole request unanswered, rather than giving a script that
  // lacks a module.
  return modules.every(Boolean) ? script(modules.join("\n")) : undefined;
}

/**
 * Wraps a body in the `TESSEL.add` call that registers it; `exports` and `module` in the fakes are
 * this function's parameters. For `mini-login/1.5.9/index-min.js` the body is looked up as
 * `mini-login/index`, while the module's name keeps the version and drops `-min`.
 */
async function componentModule(path: string) {
  const [, name, version, entry] = /^([\w-]+)\/([\d.]+)\/([\w/]+)(?:-min)?\.js$/.exec(path) ?? [];
  const body = await components[`${name}/${entry}`]?.();
  // Compares with undefined because an empty body is valid: the tracker's is one, and its module
  // must still be registered.
  if (body === undefined) return undefined;
  return `TESSEL.add("vndqc/${name}/${version}/${entry}", function (S, require, exports, module) {\n${body}\n});`;
}
