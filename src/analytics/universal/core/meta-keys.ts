import { isObject, type UnknownRecord } from "../../../shared/values/objects";
import { hostValidity, vhostValidity } from "./text-forms";

/** The settings of an SDK object. */
export interface MetaInfo {
  /** The hosts that take page views and records from the HTTP logger. */
  "statora-rhost-v"?: string;
  "statora-rhost-g"?: string;
  /** Fields for every record. */
  "statora-exdata"?: UnknownRecord;
  /** Fields for page views. */
  "statora-cpvdata"?: UnknownRecord;
  /** Goes with every HTTP request to the host's request function. */
  "statora-request-extinfo"?: UnknownRecord;
  /** Returns the gokey that a record gets in place of its own. */
  "statora-inject-record-gokey"?: (record: { logkey: string; gmkey: unknown; gokey: unknown }) => unknown;
  [key: string]: unknown;
}

/** `appendMetaInfo` merges into these, and replaces all others. */
export const isMergedKey = (key: string): key is "statora-exdata" | "statora-cpvdata" =>
  key === "statora-exdata" || key === "statora-cpvdata";

/** Why a setting can't have this value; false when it can. */
export function refusalOf(key: string, value: unknown) {
  switch (key) {
    case "statora-rhost-v":
    case "statora-rhost-g": {
      const isValid = hostValidity(value) || (key === "statora-rhost-v" && vhostValidity(value));
      return !isValid && `sorry, metaValue of ${value} is not legality!`;
    }
    case "statora-exdata":
    case "statora-cpvdata":
    case "statora-request-extinfo":
      return !isObject(value) && `sorry, type of ${value}  must be object!`;
    case "statora-inject-record-gokey":
      return typeof value !== "function" && `sorry, type of ${value}  must be function!`;
    case "statora-channel":
      return false;
    default:
      return `sorry, statora do not support the metaKey of ${key}`;
  }
}
