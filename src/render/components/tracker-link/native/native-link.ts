/*
 * Renders a link or a box for the native engine and answers its two events. A click computes the
 * SPM code, runs the page's own handler, sends the click record and asks the navigator to push the
 * URL, in that order. The first appearance that counts either sends an exposure at once or has the
 * engine's node watched. Both handlers reach that node through one ref, which the caller's ref
 * exposes as well.
 */
import {
  type AppearEvent,
  h,
  Link,
  type LinkProps,
  useImperativeHandle,
  useRef,
  useState,
  View,
} from "../../../../platform/components";
import { engineModule } from "../../../../platform/hosts/native-engine";
import { attempt } from "../../../../shared/guarded";
import { appendQuery } from "../../../../shared/urls/query";
import { safeUrl } from "../../../../shared/urls/safe-url";
import { Url } from "../../../../shared/urls/url";
import { asRecord } from "../../../../shared/values/objects";
import type { TrackerLinkProps } from "../tracker-link";
import type { TrackingParams } from "../tracking-params";
import { sendClick, sendExposure, watchExposure } from "./engine-records";
import { type EngineNode, linkSpm } from "./link-position";

interface EngineNavigator {
  push(page: { url: string; animated: boolean }, onDone: () => void): void;
}

const logAs = (message: string) => (error: unknown) => console.error(message, error);

/** The tracked link in the native engine: records go to its analytics, and its navigator opens the page. */
export function NativeTrackerLink(allProps: TrackerLinkProps) {
  const {
    component,
    ref,
    href: rawHref,
    "data-track-type": type = "ALL",
    onClick,
    onAppear,
    ...props
  } = allProps;
  const href = safeUrl(rawHref);
  // The initializer runs on the first render only, so unreadable parameters are reported once and
  // later renders keep the first result.
  const [{ trackInfo, clickTrackInfo }] = useState(() => readParams(props["data-track-params"]));
  // An empty `exp-type` falls through as well: with type "ALL" it becomes "auto", with "CLK" it
  // stays empty.
  const expType = props["data-exp-type"] || props["exp-type"] || (type === "CLK" ? "" : "auto");
  const logsExposure = type === "ALL" || type === "EXP";
  // Typed as the DOM's for the component layer; what the engine hands over is its own node.
  const element = useRef<HTMLElement & EngineNode>(null);
  useImperativeHandle(ref, () => element.current!);
  const hasAppeared = useRef(false);

  function handleClick(event: MouseEvent) {
    const spm = href && element.current ? linkSpm(element.current) : "";
    const url = href && withSpm(href, spm);
    // A page handler that throws is only logged, so the record and the navigation below still
    // happen.
    attempt(() => onClick?.(event, { spm }), logAs("props.onClick function exec err:"));
    if (type === "ALL" || type === "CLK") sendClick(clickTrackInfo || trackInfo);
    if (!url) return undefined;
    engineModule<EngineNavigator>("navigator").push({ url, animated: true }, () => {});
    return false;
  }

  function handleAppear(event: AppearEvent) {
    attempt(() => onAppear?.(event), logAs("props.onAppear function exec err:"));
    // The page's own `onAppear` above runs on every appearance; the flag limits only the logging
    // to the first.
    if (hasAppeared.current || !logsExposure) return;
    hasAppeared.current = true;
    const nativeRef = element.current?.ref;
    if (expType === "rt") sendExposure(trackInfo || clickTrackInfo);
    else if (expType === "auto" && nativeRef) watchExposure(trackInfo || clickTrackInfo, nativeRef);
  }

  const attributes: LinkProps = {
    ...props,
    ref: element,
    "data-spm": props["data-spm"] ?? props["data-spm-d"],
    onClick: handleClick,
    onAppear: onAppear || logsExposure ? handleAppear : undefined,
    // With `href` the engine would open the page itself, without the SPM code.
    ...(href && { xhref: href }),
  };
  return h(component || (href ? Link : View), attributes);
}

function readParams(value: unknown): TrackingParams {
  if (!value || typeof value !== "string") return asRecord(value);
  try {
    return asRecord(JSON.parse(value));
  } catch (error) {
    console.error(error);
    console.error(`parse string type track-params err: ${value}`);
    return {};
  }
}

/**
 * Replaces an `spm` that the URL already has. Where parsing throws, the code is appended to the
 * text of the URL instead, encoded by hand.
 */
function withSpm(href: string, spm: string) {
  const url = attempt(() => new Url().parse(href), logAs("parse href error:"));
  if (!url) return appendQuery(href, `spm=${encodeURIComponent(spm)}`);
  url.params.spm = spm;
  return url.toString();
}
