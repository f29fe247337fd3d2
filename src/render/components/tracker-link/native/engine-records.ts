// Clicks and exposures, as the native engine's analytics module takes them.
import { engineModule } from "../../../../platform/hosts/native-engine";
import { attempt } from "../../../../shared/guarded";
import { globalScope } from "../../../../shared/runtime";
import { splitDescriptor } from "../tracking-params";

interface EngineAnalytics {
  customAdvance(...event: unknown[]): void;
  commitgvlq(...event: unknown[]): void;
  setExposureView?(ref: string, logkey: string, params: object): void;
}

const clickEventId = 2101;
const exposureEventId = 2201;

let cachedPageName: string | undefined;

function pageName() {
  cachedPageName ??=
    globalScope._pageName || `${location.protocol}//${location.hostname}${location.pathname}`;
  return cachedPageName;
}

/** Only a descriptor of three parts counts, and only with both keys. */
function readRecord(descriptor: unknown, gmkey: "EXP" | "CLK") {
  const parts = splitDescriptor(descriptor);
  const [logkey, gokey] = parts;
  if (parts.length !== 3 || !logkey || !gokey) return undefined;
  return {
    url: location.href,
    name: pageName(),
    cna: "",
    autosend: "1",
    isonepage: 0,
    _toGVLQ: 2,
    gmkey,
    sea_pv_clk: gmkey === "EXP" ? "pv" : "clk",
    logkey,
    gokey,
    natyx: engineFlag(gokey) ?? "1",
  };
}

function engineFlag(gokey: string) {
  let flag: string | undefined;
  for (const pair of gokey.split("&")) {
    const [name, value] = attempt(() => pair.split("=").map(decodeURIComponent)) ?? [];
    if (name === "natyx") flag = value;
  }
  return flag;
}

/** An engine without the module must not cost the visitor the link. */
const report = (send: (gavello: EngineAnalytics) => void) =>
  attempt(() => send(engineModule<EngineAnalytics>("gavello")), console.error);

export function sendClick(descriptor: unknown) {
  const record = readRecord(descriptor, "CLK");
  if (record)
    report((gavello) => gavello.customAdvance(record.name, clickEventId, record.logkey, "", "", record));
}

export function sendExposure(descriptor: unknown) {
  const record = readRecord(descriptor, "EXP");
  if (!record) return;
  report((gavello) =>
    gavello.commitgvlq("expose", exposureEventId, record.name, "", record.logkey, "", "", record),
  );
}

/** Leaves it to the engine to say when the element has been seen. */
export function watchExposure(descriptor: unknown, ref: string) {
  const record = readRecord(descriptor, "EXP");
  if (record) report((gavello) => gavello.setExposureView?.(ref, record.logkey, record));
}
