import {
  type AppearEvent,
  type ComponentType,
  h,
  Link,
  useEffect,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
  View,
  type ViewProps,
} from "../../../platform/components";
import { noteClick } from "./click-back";
import { commercialSuffix, markCommercial } from "./commercial-position";
import { registerExposureRule } from "./exposure-rule";
import { decorateAddress } from "./link-address";
import { page } from "./page-globals";
import { dataPairs, readRecord, readTrackingParams, split, type TrackingParams } from "./tracking-params";

export interface TrackerLinkProps extends ViewProps {
  href?: string;
  "data-track-params"?: TrackingParams | string;
  "data-track-type"?: "ALL" | "EXP" | "CLK" | string;
  /** "auto": the logger reports the exposure by its rules; "rt": it is reported at once. */
  "exp-type"?: "auto" | "rt" | "";
  "exp-method"?: "GET" | "POST" | string;
  "data-spm"?: string;
  "data-spm-d"?: string;
  /** Copies the `data-` pairs of the record to the element, where the logger reads them. */
  enableExpandAutoExpParams?: boolean;
  /** Decides in place of the element's own record whether its position is a paid one. */
  forceCommercialTrackInfo?: string;
  /** What to draw in place of a link or a box. */
  component?: ComponentType<any> | string;
}

/** A link, or without an address a box, that tells the page logger when it is seen and clicked. */
export function TrackerLink({ component, ref, ...props }: TrackerLinkProps) {
  const given = props["data-track-params"];
  const trackParams = useMemo(() => readTrackingParams(given), [given]);
  const { logkey, gokey, clickGokey } = readRecord(trackParams);
  const type = props["data-track-type"] ?? "ALL";
  const expType = props["exp-type"] ?? (type === "CLK" ? "" : "auto");
  const expMethod = props["exp-method"];
  const method = expMethod === "GET" || expMethod === "POST" ? expMethod : undefined;
  const pairs = props.enableExpandAutoExpParams === true ? dataPairs(gokey) : {};
  const href = props.href && decorateAddress(props.href);

  const element = useRef<Element>(null);
  useImperativeHandle(ref, () => element.current);
  const [position, setPosition] = useState(props["data-spm"] ?? props["data-spm-d"]);

  if (typeof window !== "undefined" && !page.__disableTrackerExp && logkey && gokey) {
    registerExposureRule(logkey, href ? "a" : "div", Object.keys(pairs), method);
  }

  useEffect(() => {
    if (!href || !gokey?.includes("gvlqLogMap")) return;
    const suffix = commercialSuffix(split(props.forceCommercialTrackInfo)[1] || gokey);
    if (suffix) markCommercial(element.current!, suffix, setPosition);
  }, []);

  function onClick(event: MouseEvent) {
    noteClick({ href, trackParams });
    if (logkey !== undefined) {
      page.tallyx?.record?.(logkey, "CLK", `${clickGokey ?? ""}&spm=${pagePosition()}`, "GET");
    }
    props.onClick?.(event);
    return false;
  }

  function onAppear(event: AppearEvent) {
    const isReported = expType === "rt" && (type === "ALL" || type === "EXP");
    if (isReported && logkey !== undefined && !page.__disableTrackerExp) {
      page.tallyx?.record?.(logkey, "EXP", gokey ?? "", method ?? "GET");
    }
    props.onAppear?.(event);
  }

  const attributes: Record<string, unknown> = {
    isonce: true,
    ...pairs,
    ...props,
    ref: element,
    style: { display: "flex", position: "relative", ...props.style },
    onClick,
    // Only those that have something to say when they appear are watched.
    onAppear: (expType === "rt" || props.onAppear) && onAppear,
    target: "_blank",
    "data-spm": position,
    href,
  };
  if (page.__isSSR) delete attributes["data-track-params"];
  else {
    const text = given && typeof given === "object" ? JSON.stringify(given) : (given ?? "");
    Object.assign(attributes, { logkey, gokey, "exp-type": expType, "data-track-params": text });
  }
  return h((component ?? (href ? Link : View)) as ComponentType<any>, attributes);
}

/** The position code of the page, as click records carry it. */
function pagePosition() {
  if (!page.$mosaiko) return "0.0.0.0";
  const { spma = 0, spmb = 0, uuid, moduleId } = page.$mosaiko;
  return `${spma}.${spmb}.${uuid || moduleId || 0}.0`;
}
