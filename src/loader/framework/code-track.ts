import { sendImage } from "../../shared/network/beacon";
import { recordLogHost } from "../../shared/settings/analytics";
import { joinPairs } from "../../shared/urls/query";
import { flatten } from "../../shared/values/arrays";
import { valueAt } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import { codeTrackHash } from "./code-track-hash";
import { trafficFactor } from "./daily-traffic";

interface TrackOptions {
  /** When any of these names has been recorded, the call does nothing. */
  reject?: string | string[];
  group?: string;
  /** "time" groups by the order of magnitude of the elapsed time. */
  autoGroup?: "time";
  type?: string;
  /** The module's number at the collector. */
  dataId?: string | number;
  msg?: string;
}

/**
 * Records a step of page code, timed from its parent step, and sends a sample of them. `exponent` is the base-2
 * logarithm of how often the step is expected; as an object it has one for each group, and "_" for no group.
 */
export type CodeTrack = (
  exponent: number | Record<string, number>,
  name: string,
  parent?: string,
  options?: TrackOptions,
) => void;

declare global {
  interface Window {
    _CTK3769?: CodeTrack;
  }
}

const version = "3.0.12";
const defaultExponent = 17;
/** About so many records of each name reach the collector. */
const wantedRecords = 8192;

export function createCodeTrack(): CodeTrack {
  const times = new Map<string | undefined, number>();
  let firstName: string | undefined;

  function elapsedMs(name: string, parent: string | undefined, now: number) {
    if (name === firstName) return now - (Number(valueAt(window.g_config, "startTime")) || now);
    return now - (times.get(parent) ?? times.get(firstName) ?? now);
  }

  return (exponents, name, parent, options) => {
    const { reject, autoGroup, group: ownGroup, type, dataId, msg } = options || {};
    if (flatten([reject]).some((other) => times.has(other))) return;
    const now = Date.now();
    firstName ??= name;
    times.set(name, now);

    const time = Math.max(0, elapsedMs(name, parent, now));
    const group = autoGroup === "time" ? `time_${time && Math.floor(Math.log2(time))}` : ownGroup;
    const exponent = typeof exponents === "object" ? exponents[group || "_"] || defaultExponent : exponents;
    const sample = Math.max(1, Math.round((2 ** exponent * trafficFactor(now)) / wantedRecords));
    if (Math.floor(Math.random() * sample)) return;

    const send = (name: string, parent?: string) =>
      sendRecord({
        type: type || "normal",
        name,
        parent: parent || "",
        module: dataId || "23",
        msg: msg || "",
        version,
        sample,
        time,
      });
    if (group) send(`${name}|${group}`, name);
    send(name, parent);
  };
}

function sendRecord(fields: Record<string, string | number>) {
  const query = joinPairs(fields, encodeText);
  sendImage(`//${recordLogHost}/lmrjs.1.1?${query}&hash=${codeTrackHash(query)}`);
}
