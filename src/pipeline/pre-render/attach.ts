import { attempt } from "../../shared/guarded";
import { Url } from "../../shared/urls/url";
import { asRecord, asString } from "../../shared/values/objects";
import type { AbilityContext } from "../engine/ability-context";
import type { TimingFormatter } from "../performance/first-screen-record";
import { isFromAggregation } from "../shared/tavrix";
import type { EntryAnimation } from "./entry-animation";
import { raiseHeadBanner, restoreHeadBanner } from "./head-banner";
import { debug, report, setStatus, switchTracking } from "./page-state";

/** These say which page it is and how the app shows it: they stay as they were pre-loaded. */
const ownQueryKeys = ["zvh_act_nativebar", "zvh_pid", "tavrix", "disableNav", "hybrid"];

/** When the visitor opens the pre-loaded page, it takes the URL that was tapped and starts over with live data. */
export function listenForAttach(context: AbilityContext, animation?: EntryAnimation) {
  let isPrepared = false;
  function prepare(url: string) {
    if (!url || isPrepared) return;
    isPrepared = true;
    if (isFromAggregation(url)) raiseHeadBanner();
    else restoreHeadBanner();
    animation?.beforeAttach();
  }

  async function goLive() {
    const { ready, attached } = window.__prerender ?? {};
    if (!ready || attached) return report("render", "page not ready", [`r${ready}a${attached}`]);
    switchTracking(true);
    setStatus({ attached: true });
    if (!context.reset) return;
    context.event.$emit("perflog.init", { format: countFromAttach });
    await animation?.play();
    // Data that came with the document is as old as the pre-load.
    context.store.set("ssr.data", undefined);
    context.reset();
  }

  document.addEventListener("BZQ.Event.Preload.BeforeAttach", (event) => prepare(urlIn(event, "pageUrl")));
  document.addEventListener("BZQ.Event.Preload.Attach", (event) => {
    window.attachStartTime = Date.now();
    const url = urlIn(event, "url");
    debug("attach", url);
    if (!url) return;
    prepare(url);
    takeOverQuery(url);
    goLive();
  });
}

function urlIn(event: Event, name: string) {
  const { param, detail } = asRecord(event);
  return asString(asRecord(param ?? detail)[name]);
}

function takeOverQuery(openedUrl: string) {
  const merged = attempt(
    () => {
      const url = new Url().parse(location.href);
      for (const [key, value] of Object.entries(new Url().parse(openedUrl).params)) {
        if (!ownQueryKeys.includes(key)) url.params[key] = value;
      }
      url.params._bzq_preload = false;
      return url.toString();
    },
    (error) => console.error("[pr]parse-clickurl-error", error),
  );
  attempt(
    () => history.replaceState({ prerender: true }, "", merged ?? location.href),
    (error) => console.error("[pr]refresh-url-fail:", error),
  );
}

/** The time in the background is no time that the visitor waited. */
const countFromAttach: TimingFormatter = (record, stamps) => {
  const { attachStartTime, __prerender } = window;
  const backgroundMs =
    attachStartTime && stamps.navigationStartTime ? attachStartTime - stamps.navigationStartTime : -1;
  if (backgroundMs >= 0) {
    for (const field of ["fstime", "init", "et"])
      record[field] = Math.max(-1, Number(record[field]) - backgroundMs);
  }
  Object.assign(record, { vtime: 1, t1: -1, isprr: 1, prrdom: __prerender?.dom ? 1 : 0 });
  if (attachStartTime) stamps.navigationStartTime = attachStartTime;
};
