import { basename } from "node:path";
import { type Plugin, RUNTIME_MODULE_ID } from "rolldown";

// What newer syntax becomes for older browsers, by the name of the compiler's helper. Its own helpers also keep
// getters and symbols and check what the types rule out, which costs each file up to half a kilobyte, and time.
const syntaxHelpers: Record<string, string> = {
  // { ...a }
  objectSpread2: "Object.assign",
  // const { a, ...rest }
  objectWithoutProperties: `(from, names) => {
    const rest = {};
    for (const name of Object.keys(from)) if (names.indexOf(name) < 0) rest[name] = from[name];
    return rest;
  }`,
  // #field
  classPrivateFieldInitSpec: "(object, values, value) => values.set(object, value)",
  classPrivateFieldGet2: "(values, object) => values.get(object)",
  classPrivateFieldSet2: "(values, object, value) => (values.set(object, value), value)",
  // #method()
  classPrivateMethodInitSpec: "() => {}",
  assertClassBrand: "(_owner, ...objectAndMember) => objectAndMember.pop()",
};

// What `import value from` makes of another module's exports. The bundler's own helper defines a getter for each.
const bundlersImportHelper = /^export var __toESM = .*?^\);/ms;
const importHelper = `export var __toESM = (exports, isNodeMode) =>
  !isNodeMode && exports && exports.__esModule ? exports : { __proto__: exports, default: exports };`;

/** Swaps the helpers that compiler and bundler add to a file for ones that do only what our code needs. */
export const shortHelpers: Plugin = {
  name: "short-helpers",
  transform: {
    filter: { id: [/@oxc-project.runtime/, /rolldown\/runtime/] },
    handler(code, id) {
      if (id === RUNTIME_MODULE_ID) return code.replace(bundlersImportHelper, importHelper);
      const helper = syntaxHelpers[basename(id, ".js")];
      return helper && `export default ${helper}`;
    },
  },
};
