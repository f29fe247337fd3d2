/** What a link says about itself to the page logger. */
export interface TrackingParams {
  /** What was seen: `<logkey>-----<gokey>-----<hashcode>`. */
  trackInfo?: string;
  /** What was clicked, in the same form. */
  clickTrackInfo?: string;
  [further: string]: unknown;
}

export function readTrackingParams(given: unknown): TrackingParams {
  if (given && typeof given === "string") {
    try {
      given = JSON.parse(given);
    } catch {
      console.error("trackParams is not a valid json string", given);
    }
  }
  return given && typeof given === "object" ? (given as TrackingParams) : {};
}

/** The record that the parameters ask for: what is seen, and what is added when it is clicked. */
export function readRecord({ trackInfo, clickTrackInfo }: TrackingParams) {
  const [logkey, gokey] = split(trackInfo || clickTrackInfo);
  return { logkey, gokey, clickGokey: split(clickTrackInfo)[1] || split(trackInfo)[1] };
}

export const split = (descriptor: unknown) => (descriptor ? String(descriptor).split("-----") : []);

/** The `data-` pairs of a gokey, as they are written in it. */
export function dataPairs(gokey = "") {
  const pairs: Record<string, string> = {};
  for (const pair of gokey.split("&")) {
    const [name, value = ""] = pair.split("=");
    if (name!.startsWith("data-")) pairs[name!] = value;
  }
  return pairs;
}
