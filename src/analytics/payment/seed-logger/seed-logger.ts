import { createEmitter } from "../../../shared/async/emitter";
import { whenOpened } from "../../../shared/async/page-ready";
import { cleanRecord, withoutSecrets } from "../../../shared/reporting/credential-removal";
import { asString, type UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { neverThrowing, quietly } from "../../common/quietly";
import { barePageUrl } from "../page-url";
import { pageViewFields, seededElement, seedFields, toQuery } from "./fields";
import { leaveHandOver, takeHandOver } from "./hand-over";
import { configure, defaultSettings } from "./settings";
import { createTransport } from "./transport";

/** Listeners may change the fields. */
interface Events {
  [kind: `log:${string}`]: [fields: UnknownRecord];
  click: [event: Event, element: Element, fields: UnknownRecord];
}
type Listener = (...args: unknown[]) => void;

const recordVersion = "1.1";
/** A hash that changes sooner is the page's own routing, not a visitor's step. */
const hashChangeGuardMs = 500;

/** The page's `Tracker`. From here on presses and hash changes are logged; `start()` adds the page view. */
export function createSeedLogger() {
  const settings = defaultSettings();
  const events = createEmitter<Events>();
  const lastPage = takeHandOver();
  const transport = createTransport(settings, lastPage.lostUrls);
  const referrer = document.referrer || lastPage.pageUrl;
  /** By kind of record: each names the one before it as its referrer. */
  const lastPg = new Map<string, unknown>();
  let isStarted = false;
  let isPageViewOnly = false;
  let hashGuardTime = Date.now();

  // Also left in the window's name, which other sites can read.
  const pageUrl = () => withoutSecrets(barePageUrl() + (settings.hash_filter_off ? location.hash : ""));
  const chainedFields = (kind: string, query: string) => ({
    ref: lastPg.get(kind) || pageUrl(),
    pg: `${pageUrl()}?${query}`,
  });

  function send(kind: string, fields: UnknownRecord) {
    if (isPageViewOnly && kind !== "page") return;
    Object.assign(fields, { BIProfile: kind, r: Math.random(), v: recordVersion });
    if (settings.role_id) fields.role_id = settings.role_id;
    events.emit(`log:${kind}`, fields);
    quietly(() => transport.send(toQuery(cleanRecord(fields))), console.warn);
    lastPg.set(kind, fields.pg);
  }

  function sendPageView() {
    const kind = window.parent === window ? "page" : "iframe";
    send(kind, pageViewFields(kind, referrer));
  }

  function sendSeed(kind: string, seed: unknown) {
    send(kind, chainedFields(kind, `seed=${encodeText(seed ?? "")}`));
  }

  function onPress(event: Event) {
    const element = seededElement(event.target);
    if (!element) return;
    const fields = chainedFields("clk", toQuery(seedFields(element)));
    events.emit("click", event, element, fields);
    send("clk", fields);
  }

  function onHashChange() {
    if (Date.now() - hashGuardTime <= hashChangeGuardMs) return;
    hashGuardTime = Date.now();
    sendPageView();
  }

  const operations = neverThrowing(
    {
      start() {
        if (isStarted) return;
        isStarted = true;
        whenOpened(sendPageView);
      },
      config(options: unknown) {
        configure(settings, options);
        // The last page may have sent to the collector that this one names only now.
        transport.resendLost();
      },
      /** "<seed>" or "<kind>:<seed>" */
      click(text: unknown) {
        const [first = "", second] = asString(text).split(":");
        if (second === undefined) sendSeed("clk", first);
        else sendSeed(first, second);
      },
      log: (seed: unknown, kind?: unknown) => sendSeed(asString(kind) || "syslog", seed),
      error: (seed: unknown) => sendSeed("syserr", seed),
      calc: (seed: unknown, value: unknown) => send("calc", chainedFields("calc", toQuery({ value, seed }))),
      send: () => sendSeed("clk", "deprecated-api-tracker-send"),
      pvonly(flag: unknown) {
        isPageViewOnly = !!flag;
      },
      on(event: keyof Events, listener: Listener): unknown {
        if (typeof listener === "function") events.on(event, listener);
        return Tracker;
      },
      off(event: keyof Events, listener: Listener): unknown {
        events.off(event, listener);
        return Tracker;
      },
    },
    console.warn,
  );
  const Tracker = Object.assign(() => {}, operations);

  transport.resendLost();
  window.addEventListener("beforeunload", () =>
    leaveHandOver({ pageUrl: pageUrl(), lostUrls: transport.inFlightUrls() }),
  );
  window.addEventListener("hashchange", onHashChange);
  document.addEventListener("mousedown", onPress);
  document.addEventListener("touchstart", onPress, { passive: true });
  return Tracker;
}
