import { globalScope } from "../../../shared/runtime";
import { obslyReporter } from "../factory";
import { obslyinterfacePlugin } from "../plugins/api-calls";
import { obslybrowzoparamPlugin } from "../plugins/browser-parameters";
import { obslyglobalerrorPlugin } from "../plugins/global-errors";
import { obslyperformancePlugin } from "../plugins/page-timing";
import { obslyflowPlugin } from "../plugins/page-views";

Object.assign(globalScope, {
  obslyReporter,
  obslyflowPlugin,
  obslyglobalerrorPlugin,
  obslyinterfacePlugin,
  obslyperformancePlugin,
  obslybrowzoparamPlugin,
});
