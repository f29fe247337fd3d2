/*
 * Puts a mini-program host on the page as `window.my`, unless one is there. Gateway calls go
 * through the development server, other requests straight through `fetch`.
 */
import type { MiniProgramHost } from "../../../src/platform/hosts/mini-program";
import { askGateway, isSuccess } from "./ask-server";
import { startContainer } from "./start";

const request: MiniProgramHost["request"] = ({ url, method, success, fail }) => {
  // An HTTP error status still ends in `success`, since `fetch` rejects only when no response
  // comes.
  fetch(url, { method })
    .then((response) => response.text())
    .then((data) => success?.({ data }))
    .catch((error) => fail?.(error));
};

const host: MiniProgramHost = {
  alert: (options) => alert((options as { content?: string }).content),
  getSystemInfoSync: () => ({ app: "coinvera" }),
  async call(_name, params: any, answered) {
    answered(await askGateway({ api: params.apiName, v: params.apiVersion, data: params.data }));
  },
  // Sorts refusals into `fail`, whereas `call` hands on each answer and leaves `ret` to the page.
  async sendGatx({ apiName: api, apiVersion: v, data, success, fail }: any) {
    const answer = await askGateway({ api, v, data });
    (isSuccess(answer) ? success : fail)(answer);
  },
  request,
  httpRequest: request,
};

startContainer("mini-program", () => {
  window.my ??= host;
});
