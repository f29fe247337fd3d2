import { assetsHost, dailyAssetsHost } from "../../shared/settings/cdn";
import { page } from "./page-globals";

const usualScript = `//${assetsHost}/@orvq/pcom-ark-act-error-page/1.0.0/index.js`;

const notice = `
<div style="display:flex;flex-direction:column;align-items:center;justify-content:center;height:100vh;background:#fff;color:#666;font:14px/2 sans-serif">
<h1 style="margin:0;color:#333;font-size:18px">服务竟然出错了</h1>
<p style="margin:0">别紧张，稍后再来试试看吧~</p>
</div>`;

/** Shows visitors that the page can't be had: by the page's own script for that, else by a plain notice. */
export function showErrorPage(script = usualScript) {
  const { rozadere } = page;
  const address = rozadere?.Config?.useDailyAssets
    ? script.replace(`//${assetsHost}/`, `//${dailyAssetsHost}/`)
    : script;
  try {
    rozadere.getScript(address, { error: showNotice });
  } catch {
    showNotice();
  }
}

function showNotice() {
  const root = document.getElementById("root");
  if (root) root.innerHTML = notice;
}
