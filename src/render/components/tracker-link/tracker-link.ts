import {
  type AppearEvent,
  type ComponentType,
  h,
  Link,
  type LinkProps,
  useEffect,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
  View,
  type ViewProps,
} from "../../../platform/components";
import { globalScope } from "../../../shared/runtime";
import { safeUrl } from "../../../shared/safe-url";
import { rememberClick } from "./click-back";
import { commercialSuffix, markCommercial } from "./commercial-position";
import { registerExposureRule } from "./exposure-rule";
import { decorateUrl } from "./link-url";
import {
  dataPairs,
  readLogKeys,
  readTrackingParams,
  splitDescriptor,
  type TrackingParams,
} from "./tracking-params";

declare global {
  interface Window {
    /** No exposures for now: the page is being prerendered. */
    __disableTrackerExp?: boolean;
    /** Set by the server renderer, whose markup carries no tracking attributes. */
    __isSSR?: unknown;
  }
}

export interface TrackerLinkProps extends ViewProps {
  /** A URL that would run a script is dropped; the link then leads nowhere. */
  href?: string;
  "data-track-params"?: TrackingParams | string;
  "data-track-type"?: "ALL" | "EXP" | "CLK" | string;
  /** "auto": the logger reports the exposure by its rules; "rt": it is reported at once. */
  "exp-type"?: "auto" | "rt" | "";
  "exp-method"?: "GET" | "POST" | string;
  "data-spm"?: string;
  "data-spm-d"?: string;
  /** Copies the `data-` pairs of the gokey to the element, where the logger reads them. */
  enableExpandAutoExpParams?: boolean;
  /** Decides in place of the link's own descriptor whether it is a paid one. */
  forceCommercialTrackInfo?: string;
  /** What to render in place of a link or a box. */
  component?: ComponentType<LinkProps> | string;
}

/** A link, or without `href` a box, that logs its exposure and its clicks. */
export function TrackerLink({ component, ref, ...props }: TrackerLinkProps) {
  const rawParams = props["data-track-params"];
  const trackParams = useMemo(() => readTrackingParams(rawParams), [rawParams]);
  const { logkey, gokey, clickGokey } = readLogKeys(trackParams);
  const type = props["data-track-type"] ?? "ALL";
  const expType = props["exp-type"] ?? (type === "CLK" ? "" : "auto");
  const expMethod = props["exp-method"];
  const method = expMethod === "GET" || expMethod === "POST" ? expMethod : undefined;
  const pairs = props.enableExpandAutoExpParams === true ? dataPairs(gokey) : {};
  const url = safeUrl(props.href);
  const href = url && decorateUrl(url);
  // Also where the URL was dropped: the exposure rule of a logkey selects one tag for all its elements.
  const isLink = !!props.href;

  const element = useRef<HTMLElement>(null);
  useImperativeHandle(ref, () => element.current!);
  const [position, setPosition] = useState(props["data-spm"] ?? props["data-spm-d"]);

  if (typeof window !== "undefined" && !globalScope.__disableTrackerExp && logkey && gokey) {
    registerExposureRule(logkey, isLink ? "a" : "div", Object.keys(pairs), method);
  }

  useEffect(() => {
    if (!href || !gokey?.includes("gvlqLogMap")) return;
    const suffix = commercialSuffix(splitDescriptor(props.forceCommercialTrackInfo)[1] || gokey);
    if (suffix && element.current) markCommercial(element.current, suffix, setPosition);
  }, []);

  function onClick(event: MouseEvent) {
    rememberClick({ href, trackParams });
    if (logkey !== undefined) {
      globalScope.tallyx?.record?.(logkey, "CLK", `${clickGokey ?? ""}&spm=${pageSpm()}`, "GET");
    }
    props.onClick?.(event);
    return false;
  }

  function onAppear(event: AppearEvent) {
    const isReported = expType === "rt" && (type === "ALL" || type === "EXP");
    if (isReported && logkey !== undefined && !globalScope.__disableTrackerExp) {
      globalScope.tallyx?.record?.(logkey, "EXP", gokey ?? "", method ?? "GET");
    }
    props.onAppear?.(event);
  }

  const attributes: LinkProps = {
    isonce: true,
    ...pairs,
    ...props,
    ref: element,
    style: { display: "flex", position: "relative", ...props.style },
    onClick,
    // Observing costs; most links leave their exposure to the logger.
    onAppear: expType === "rt" || props.onAppear ? onAppear : undefined,
    target: "_blank",
    "data-spm": position,
    href,
  };
  if (globalScope.__isSSR) delete attributes["data-track-params"];
  else {
    const json = rawParams && typeof rawParams === "object" ? JSON.stringify(rawParams) : (rawParams ?? "");
    Object.assign(attributes, { logkey, gokey, "exp-type": expType, "data-track-params": json });
  }
  return h(component ?? (isLink ? Link : View), attributes);
}

/** The SPM code of the page, as click records carry it. */
function pageSpm() {
  if (!globalScope.$mosaiko) return "0.0.0.0";
  const { spma = 0, spmb = 0, uuid, moduleId } = globalScope.$mosaiko;
  return `${spma}.${spmb}.${uuid || moduleId || 0}.0`;
}
