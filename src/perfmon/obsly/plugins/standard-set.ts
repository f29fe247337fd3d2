import type { PluginEntry } from "../options";
import { obslyinterfacePlugin } from "./api-calls";
import { obslybrowzoparamPlugin } from "./browser-parameters";
import { obslyglobalerrorPlugin } from "./global-errors";
import { obslyperformancePlugin } from "./page-timing";
import { obslyflowPlugin } from "./page-views";

export const standardPlugins = (): PluginEntry[] => [
  [obslyglobalerrorPlugin, { resErr: true }],
  [obslyinterfacePlugin],
  [obslyperformancePlugin],
  [obslyflowPlugin],
  [obslybrowzoparamPlugin, { params: "prveosfrnw" }],
];
