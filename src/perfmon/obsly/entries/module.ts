export { obslyReporter, obslyReporter as default } from "../factory";
export { obslyinterfacePlugin } from "../plugins/api-calls";
export { obslybrowzoparamPlugin } from "../plugins/browser-parameters";
export { obslyglobalerrorPlugin } from "../plugins/global-errors";
export { obslyperformancePlugin } from "../plugins/page-timing";
export { obslyflowPlugin } from "../plugins/page-views";
