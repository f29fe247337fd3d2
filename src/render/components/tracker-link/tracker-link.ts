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
import type { LoggerOperations } from "../../../platform/contracts/logger";
import { attempt } from "../../../shared/guarded";
import { globalScope } from "../../../shared/runtime";
import { safeUrl } from "../../../shared/urls/safe-url";
import { registerExposureRule } from "./exposure-rule";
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
  /** Only in the native engine, where it comes before `exp-type`. */
  "data-exp-type"?: string;
  /** The compact release passes no event; only the native engine passes the link's SPM code. */
  onClick?(event?: MouseEvent, link?: { spm: string }): unknown;
  /** What to render in place of a link or a box. */
  component?: ComponentType<LinkProps> | string;
}

/** What a release can do beyond logging exposures and clicks. The compact one has none of it. */
export interface LinkFeatures {
  /** Without `href` the element is a box, and `component` may replace it. Otherwise it is always a link. */
  choosesElement?: boolean;
  /** Honours `exp-method` and `enableExpandAutoExpParams`, and gives "CLK" no `exp-type` by default. */
  takesExposureOptions?: boolean;
  /** Honours `__disableTrackerExp` and `__isSSR`. */
  knowsPrerendering?: boolean;
  passesClickEvent?: boolean;
  decorateUrl?(href: string): string;
  rememberClick?(click: { href?: string; trackParams: TrackingParams }): void;
  markIfCommercial?(gokey: string, element: Element, setPosition: (position: string) => void): void;
}

/** Renders a link that logs its exposure and its clicks. It uses hooks: call it as a component's body. */
export function useTrackerLink({ component, ref, ...props }: TrackerLinkProps, features: LinkFeatures) {
  const { choosesElement, takesExposureOptions, knowsPrerendering } = features;
  const rawParams = props["data-track-params"];
  const trackParams = useMemo(() => readTrackingParams(rawParams), [rawParams]);
  const { logkey, gokey, clickGokey } = readLogKeys(trackParams);
  const type = props["data-track-type"] ?? "ALL";
  const expType = props["exp-type"] ?? (takesExposureOptions && type === "CLK" ? "" : "auto");
  const expMethod = takesExposureOptions && props["exp-method"];
  const method = expMethod === "GET" || expMethod === "POST" ? expMethod : undefined;
  const pairs = takesExposureOptions && props.enableExpandAutoExpParams === true ? dataPairs(gokey) : {};
  const url = safeUrl(props.href);
  const href = url && (features.decorateUrl?.(url) ?? url);
  // Also where the URL was dropped: the exposure rule of a logkey selects one tag for all its elements.
  const isLink = !!props.href || !choosesElement;
  const isExposureOff = () => knowsPrerendering && globalScope.__disableTrackerExp;

  const element = useRef<HTMLElement>(null);
  useImperativeHandle(ref, () => element.current!);
  const [position, setPosition] = useState(props["data-spm"] ?? props["data-spm-d"]);

  if (typeof window !== "undefined" && !isExposureOff() && logkey && gokey) {
    registerExposureRule(logkey, isLink ? "a" : "div", Object.keys(pairs), method);
  }

  useEffect(() => {
    if (!href || !gokey?.includes("gvlqLogMap") || !element.current) return;
    const forcedGokey = splitDescriptor(props.forceCommercialTrackInfo)[1];
    features.markIfCommercial?.(forcedGokey || gokey, element.current, setPosition);
  }, []);

  function onClick(event: MouseEvent) {
    features.rememberClick?.({ href, trackParams });
    if (logkey !== undefined) {
      record(logkey, "CLK", `${clickGokey ?? ""}&spm=${pageSpm()}`, "GET");
    }
    if (features.passesClickEvent) props.onClick?.(event);
    else props.onClick?.();
    return false;
  }

  function onAppear(event: AppearEvent) {
    const isReported = expType === "rt" && (type === "ALL" || type === "EXP");
    if (isReported && logkey !== undefined && !isExposureOff()) {
      record(logkey, "EXP", gokey ?? "", method ?? "GET");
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
  if (knowsPrerendering && globalScope.__isSSR) delete attributes["data-track-params"];
  else {
    const isRecord = rawParams && typeof rawParams === "object";
    const json = (isRecord ? attempt(() => JSON.stringify(rawParams)) : rawParams) ?? "";
    Object.assign(attributes, { logkey, gokey, "exp-type": expType, "data-track-params": json });
  }
  return h((choosesElement && component) || (isLink ? Link : View), attributes);
}

/** Whatever becomes of a record, the tap gets its answer. */
const record = (...args: Parameters<LoggerOperations["record"]>) =>
  attempt(() => globalScope.tallyx?.record?.(...args), console.error);

/** The SPM code of the page, as click records carry it. */
function pageSpm() {
  if (!globalScope.$mosaiko) return "0.0.0.0";
  const { spma = 0, spmb = 0, uuid, moduleId } = globalScope.$mosaiko;
  return `${spma}.${spmb}.${uuid || moduleId || 0}.0`;
}
