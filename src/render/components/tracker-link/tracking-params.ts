import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";

/** What a link says about itself to the page logger. */
export interface TrackingParams {
  /** The descriptor of an exposure: `<logkey>-----<gokey>-----<hashcode>`. */
  trackInfo?: unknown;
  /** That of a click, in the same form. */
  clickTrackInfo?: unknown;
  [key: string]: unknown;
}

/** From an object or its JSON. */
export function readTrackingParams(value: unknown): TrackingParams {
  if (!value || typeof value !== "string") return asRecord(value);
  const parsed = parseJson(value);
  if (parsed === undefined) console.error("trackParams is not a valid json string", value);
  return asRecord(parsed);
}

/** Each descriptor is the fallback of the other. A click is logged under the exposure's logkey. */
export function readLogKeys({ trackInfo, clickTrackInfo }: TrackingParams) {
  const [logkey, gokey] = splitDescriptor(trackInfo || clickTrackInfo);
  return { logkey, gokey, clickGokey: splitDescriptor(clickTrackInfo)[1] || splitDescriptor(trackInfo)[1] };
}

export const splitDescriptor = (descriptor: unknown) => (descriptor ? String(descriptor).split("-----") : []);

/** The `data-` pairs of a gokey, not decoded. */
export function dataPairs(gokey = "") {
  const pairs: Record<string, string> = {};
  for (const pair of gokey.split("&")) {
    const [name = "", value = ""] = pair.split("=");
    if (name.startsWith("data-")) pairs[name] = value;
  }
  return pairs;
}
