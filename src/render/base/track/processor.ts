import { callLogger } from "../../../platform/logger";
import { Lazyload } from "../../components/lazy-images";
import { splitDescriptor } from "../../components/tracker-link/tracking-params";
import type { PageEventBus, TrackEvent } from "../event-bus";
import { fillEngineTrackParams } from "./engine-track-params";

/** Turns what markup modules report on the page's bus into records of the page logger. */
export default class TrackProcessor {
  /** The exposure rules that the logger has been given. */
  logkeyMap: Record<string, boolean> = {};

  /** "autoExp": the logger finds exposures by rules; "rtExp": each element is watched here. Anything else: none. */
  constructor(public expType = "autoExp") {}

  on(bus: PageEventBus) {
    bus.on("lmr_track_event", (payload) => {
      const event = fillEngineTrackParams(payload);
      if (event.type === "CLK") this.clickTrackInfo(event);
      else if (event.type === "EXP" && this.expType === "autoExp") this.autoExp(event);
      else if (event.type === "EXP" && this.expType === "rtExp") this.rtExp(event);
    });
  }

  clickTrackInfo({ trackParams }: TrackEvent) {
    this.record("CLK", trackParams?.clickTrackInfo);
  }

  autoExp({ target, trackParams, moduleId, isModuleRoot }: TrackEvent) {
    const { logkey, gokey } = this.getExpInfo(trackParams?.trackInfo);
    if (!target || !logkey || !gokey || !moduleId) return;
    target.setAttribute("logkey", logkey);
    target.setAttribute("gokey", gokey);
    target.setAttribute("gmkey", "EXP");

    const tag = isModuleRoot ? "" : target.tagName;
    const ruleKey = tag + logkey + moduleId;
    if (this.logkeyMap[ruleKey]) return;
    this.logkeyMap[ruleKey] = true;
    const container = `DIV[data-module-id=${JSON.stringify(String(moduleId))}]`;
    const cssSelector = `${container}${tag && ` ${tag}`}[logkey=${JSON.stringify(logkey)}]`;
    callLogger("appendMetaInfo", "statora-auto-exp", [{ logkey, cssSelector, props: ["gokey", "gmkey"] }]);
  }

  getExpInfo(descriptor: unknown) {
    return this.parseAlgo(descriptor);
  }

  /** `hashcode` is the record's method. */
  parseAlgo(descriptor: unknown) {
    const [logkey = "", gokey, hashcode] = splitDescriptor(typeof descriptor === "string" && descriptor);
    return { logkey, gokey, hashcode };
  }

  rtExp({ target, trackParams }: TrackEvent) {
    const trackInfo = trackParams?.trackInfo;
    // A module reports all its elements again when it has drawn its held rows.
    if (!target || !trackInfo || this.watched.get(target) === trackInfo) return;
    this.watched.set(target, trackInfo);
    Lazyload.addListener(target, () => this.record("EXP", trackInfo), { rootMarginY: 0 });
  }

  /** By element, the descriptor with which it was reported. */
  private watched = new WeakMap<Element, unknown>();

  private record(kind: "EXP" | "CLK", descriptor: unknown) {
    const { logkey, gokey, hashcode } = this.parseAlgo(descriptor);
    if (logkey && gokey) window.tallyx?.record?.(logkey, kind, gokey, hashcode);
  }
}
