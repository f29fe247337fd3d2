import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "gatx", release: "2.5.1", entry: "gateway/main-script.ts" },
    { id: "gatx-newer", release: "2.6.3", entry: "gateway/newer-script.ts" },
    { id: "gatx-signer", release: "2.6.4", entry: "gateway/signer-script.ts" },
    { id: "breezel", release: "3.0.6", entry: "bridge/breezel.ts" },
    { id: "login", release: "1.0.0", entry: "login/login-script.ts" },
    { id: "login-by-bridge", release: "1.0.0", entry: "login/bridge-login-script.ts" },
    { id: "mini-login-embedder", release: "1.0.0", entry: "login/frame/script.ts" },
    { id: "orvq", release: "4.0.53", entry: "hybrid/script.ts" },
    // Where the hybrid layer looks for a gateway client when the page has none.
    {
      id: "hybrid-promises",
      release: "3.1.1",
      file: "mvndq/lib-promise/3.1.1/polyfillB.js",
      entry: "hybrid/promises.ts",
    },
    {
      id: "hybrid-gatx",
      release: "2.4.2",
      file: "mvndq/lib-gatx/2.4.2/gatx.js",
      entry: "gateway/main-script.ts",
    },
  ],
  modules: [
    {
      id: "@orvq/mui-gatx/index",
      also: ["mui/gatx/index"],
      release: "2.4.16",
      entry: "gateway/module.ts",
      bare: true,
    },
    {
      id: "@orvq/pcom-gatx/index",
      also: ["@orvq/pcom-gatx/index-es6"],
      release: "3.0.1",
      entry: "wrappers/component-gateway.ts",
    },
    {
      id: "@orvq/universal-gatx@5/index-es6",
      release: "5.0.0",
      entry: "wrappers/universal-gateway.ts",
    },
    {
      id: "@orvq/mui-fetch/fetch",
      also: ["mui/fetch/fetch"],
      release: "5.0.4",
      entry: "fetch/plain-fetch.ts",
      bare: true,
    },
    {
      id: "@orvq/mui-fetch/jsonp",
      also: ["mui/fetch/jsonp"],
      release: "5.0.4",
      entry: "fetch/jsonp-fetch.ts",
      bare: true,
    },
    {
      id: "@orvq/mui-fetch/tool",
      also: ["mui/fetch/tool"],
      release: "5.0.4",
      entry: "fetch/query-tool.ts",
    },
    {
      id: "@orvq/pcom-fetch/index",
      also: ["@orvq/pcom-fetch/index-es6"],
      release: "2.0.6",
      entry: "fetch/component-fetch.ts",
      bare: true,
    },
    {
      id: "@orvq/mui-mvndq-breezel/index",
      also: ["@orvq/lib-breezel/index"],
      release: "5.0.1",
      entry: "bridge/breezel.ts",
    },
    {
      id: "@orvq/mui-hybrid/index",
      also: ["mui/hybrid/index"],
      release: "4.0.53",
      entry: "hybrid/module.ts",
      bare: true,
    },
    { id: "@orvq/mui-cookie/index", release: "5.0.2", entry: "cookies/page-cookie.ts" },
    {
      id: "@orvq/pcom-cookie/index",
      also: ["@orvq/pcom-cookie/index-es6"],
      release: "1.0.1",
      entry: "cookies/component-cookie.ts",
    },
  ],
};
