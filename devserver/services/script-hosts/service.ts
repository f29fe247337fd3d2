import { file, type Service } from "../../server/api.ts";

/**
 * The places where page code runs without a page: the native engine and the mini-program hosts. Each is simulated
 * in a worker, which has no `window` either: `new Worker("/-/script-host?as=natyx&script=<URL>")`.
 */
export const service: Service = {
  routes: [{ host: "*", path: "/-/script-host", handle: () => file("./worker.js", import.meta.url) }],
};
