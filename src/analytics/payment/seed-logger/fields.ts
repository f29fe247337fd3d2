import type { UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { describeClient } from "./client";

/** An empty value leaves its name alone: `value&seed=load`. */
export function toQuery(fields: UnknownRecord) {
  const pairs = Object.entries(fields).map(([name, value]) => {
    const text = encodeText(value ?? "");
    return encodeText(name) + (text && `=${text}`);
  });
  return pairs.join("&");
}

export function pageViewFields(kind: string, referrer: string): UnknownRecord {
  const { screen } = window;
  return {
    ref: referrer || "-",
    pg: document.URL,
    screen: screen ? `${screen.width}x${screen.height}` : "-x-",
    color: "-",
    BIProfile: kind,
    ...(screen && { sc: `${screen.colorDepth}-bit` }),
    utmhn: location.hostname,
    _clnt: describeClient(),
  };
}

/** The marked element that an event concerns. */
export function seededElement(target: EventTarget | null) {
  const element = target instanceof Text ? target.parentElement : target;
  return element instanceof Element ? element.closest("[seed],[data-seed]") : null;
}

export function seedFields(element: Element) {
  const seed = element.getAttribute("seed") || element.getAttribute("data-seed");
  const href = (element.matches("a,area") && element.getAttribute("href")) || "";
  // The query of a link to this very page says how the visitor came here, not where the link leads.
  const staysOnPage = href === document.URL || href.startsWith(`${document.URL}#`);
  const found = !staysOnPage && /[?&]_scType=([^&#]*)/.exec(href);
  return found ? { seed, _scType: found[1] } : { seed };
}
