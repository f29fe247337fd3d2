import { whenLate } from "../../platform/modules/late-files";
import type { DOM } from "../../platform/tessel/dom";
import { findFramework, type Tessel } from "../../platform/tessel/page-framework";
import { attempt } from "../../shared/guarded";
import { withoutSecrets } from "../../shared/reporting/credential-removal";
import { createCodeTrack } from "./code-track";

interface Entry {
  id: string;
  element: HTMLElement;
  /** The element's `data-config`, unparsed. */
  config: string;
}

const startStep = "mosaiko-loader.init";
const pageViewExponent = 20;

/** Once a page: loads the modules that elements name in `data-mod-name`, and calls each with its element. */
export function startPageModules() {
  const pageInfo = (window.$mosaiko ||= {});
  if (pageInfo._isLoaded) return;
  pageInfo._isLoaded = true;
  const track = (window._CTK3769 ||= createCodeTrack());
  track(pageViewExponent, "codetrack.init");
  track(pageViewExponent, startStep);

  const framework = findFramework();
  framework?.use("dom", (_, dom: typeof DOM) => {
    framework.ready(() =>
      runAll(
        framework,
        dom
          .query("[data-mod-name]")
          .map(toEntry)
          .filter(({ id }) => id),
      ),
    );
  });
}

const toEntry = (element: HTMLElement): Entry => ({
  id: element.dataset.modName || "",
  element,
  config: element.dataset.config || "",
});

/** In one request, so that the files share combos; singly once that has failed, or takes unusually long. */
function runAll(framework: Tessel, entries: Entry[]) {
  const waiting = new Set(entries);
  function run(some: Entry[], onError?: () => void) {
    const start = (_: unknown, ...values: unknown[]) => {
      for (const [index, entry] of some.entries()) if (waiting.delete(entry)) call(values[index], entry);
    };
    framework.use(
      some.map(({ id }) => id),
      start,
      onError,
    );
  }

  if (!entries.length) return;
  run(entries, () => {
    for (const entry of waiting) run([entry], () => waiting.delete(entry) && hide(entry));
  });
  whenLate(() => {
    for (const entry of waiting) run([entry]);
  });
}

function call(value: unknown, { id, element, config }: Entry) {
  if (typeof value !== "function") return;
  attempt(
    () => value(element, config),
    (error) => {
      console.error(error);
      report("jsError", `组件: ${id} 内部存在阻塞脚本错误,错误为：${withoutSecrets(String(error))}`);
    },
  );
}

function hide({ id, element }: Entry) {
  const message = `${id} 组件不存在，为了避免问题当前节点已隐藏`;
  console.error(message);
  report("loaderError", `组件请求失败：${message}`);
  element.style.display = "none";
}

function report(kind: string, msg: string) {
  // What calls itself one of these browsers fails all the time, and would drown the real reports.
  if (/MSIE [67]\.0/i.test(navigator.userAgent)) return;
  window._CTK3769?.(0, `error:loader.${kind}`, startStep, { msg, type: "error" });
}
