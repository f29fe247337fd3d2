// A page's mark is an element whose arrival completes its first screen.
import { metaContent } from "../../shared/meta-tags";
import { pageConfigHost, pageConfigServiceId } from "../../shared/settings/cloud";
import { localStore } from "../../shared/storage";
import { asString, valueAt } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import { messageOf, sendPoint } from "./diagnostics";
import { isPagorinNewVersion } from "./page";

declare global {
  interface Window {
    $PAGE_PREF_MARK_CONFIG?: { target?: string };
  }
}

/** `data` is the mark's selector. */
type MarkConfig = { status: true; data: string } | { status: false };

/** Rejects only on a page without an spm. */
export async function fetchMarkReportConfig(): Promise<MarkConfig> {
  const spm = pageSpm();
  const inline = window.$PAGE_PREF_MARK_CONFIG;
  if (!inline && isPagorinNewVersion()) return { status: false };
  const selector = inline ? inline.target : await configuredSelector(spm).catch(() => undefined);
  return selector ? { status: true, data: selector } : { status: false };
}

function pageSpm() {
  const site = metaContent("data-spm") ?? metaContent("spm-id");
  if (site === undefined) throw new Error('页面spm获取失败,错误详情：no meta tag "data-spm" or "spm-id"');
  return `${site}.${document.body.getAttribute("data-spm")}`;
}

/** Rejects where storage is refused: such a page would wait for the service at every view. */
async function configuredSelector(spm: string) {
  const key = `nimbrel_perf_${spm}`;
  const cached = localStorage.getItem(key);
  if (cached) {
    refreshCache(key, spm).catch(() => {});
    return cached;
  }
  const selector = await requestSelector(spm);
  if (selector) localStorage.setItem(key, selector);
  return selector;
}

/** For the next page view. */
async function refreshCache(key: string, spm: string) {
  const selector = await requestSelector(spm);
  if (!selector) localStore.remove(key);
  else
    localStore.set(key, selector, (error) =>
      sendPoint(`写入localstorage失败/${messageOf(error)}`, location.href),
    );
}

async function requestSelector(spm: string) {
  const response = await fetch(
    `//${pageConfigHost}/rest/${pageConfigServiceId}.pageconfig/get?spm=${encodeText(spm)}`,
  );
  if (!response.ok) throw new Error(`The page's configuration has the status ${response.status}.`);
  return asString(valueAt(await response.json(), "config", "monitor", "pcp", "target"));
}
