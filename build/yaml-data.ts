import { parse } from "yaml";

/** `import rules from "./x.yaml"` gives the file's data. For the build and for the tests' bundler alike. */
export const yamlData = {
  name: "yaml-data",
  transform: {
    filter: { id: /\.yaml(\?|$)/ },
    handler: (source: string) => ({
      // Browsers read a large value faster as JSON than as code.
      code: `export default /* @__PURE__ */ JSON.parse(${JSON.stringify(JSON.stringify(parse(source)))})`,
      moduleType: "js",
      map: { mappings: "" },
    }),
  },
};
