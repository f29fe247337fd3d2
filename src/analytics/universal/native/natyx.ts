/*
 * Translates the shared analytics operations into calls on the engine's native module. The flag
 * set in onCreate selects the container's single-object form, and each operation gets the module
 * through nativeModule, which keeps looking until one with enterEvent or commit turns up.
 * Inherited helpers prepare page name, event kind and arguments; calls that the module lacks are
 * skipped silently.
 */
import { attempt } from "../../../shared/guarded";
import { asRecord, isObject } from "../../../shared/values/objects";
import type { Gokey, PageOptions } from "../core/adapter";
import { isNatyx } from "../core/environment";
import { cleanJson, emptyArgs, NativeCommon, nextPageEvent } from "./native-common";

declare const __natyx_require__: (name: string) => unknown;
declare const natyx: { requireModule(name: string): unknown };
declare const __natyx_options__: Window["__natyx_options__"];

/** The engine's analytics module. Which of these it has depends on the app and its version. */
type Gavello = Partial<
  Record<
    | "customAdvance"
    | "commitgvlq"
    | "enterEvent"
    | "commit"
    | "updatePageGvlqparam"
    | "updateNextPageGvlqparam"
    | "skipPage"
    | "pageAppear"
    | "pageDisAppear"
    | "setExposureView",
    (...args: unknown[]) => void
  >
>;

/**
 * Either global may be undeclared, and naming it then throws a ReferenceError, so each lookup runs
 * inside attempt. The second is tried only when the first yields nothing.
 */
const findModule = (name: string) =>
  asRecord(attempt(() => __natyx_require__(name)) || attempt(() => natyx.requireModule(name)));

/** For pages of the native engine. */
export class StatoraNatyx extends NativeCommon {
  override _ENV = "natyx";
  Gavello: Gavello = {};
  /** Inside the mini-app engine's container, native calls take one object in place of a row of arguments. */
  isThirdGroupAPI = false;

  protected override onCreate() {
    const container = attempt(() => __natyx_options__?.natyx?.config?.container);
    // The keyboard module is looked up only after the other two tests pass; a flag that is already
    // true skips all three.
    this.isThirdGroupAPI ||= container === "rotemba" && isNatyx() && !!findModule("keyboard").hideKeyboard;
    this.nativeModule();
  }

  /** The engine may register the module after the page has started. */
  private nativeModule() {
    // Either call marks the module as found and stops the search. Until then each operation looks
    // again, and those made before registration are not kept for later.
    if (!this.Gavello?.enterEvent && !this.Gavello?.commit) this.Gavello = findModule("Gavello");
    return this.Gavello;
  }

  override record(logkey: string, gmkey?: string | number, gokey?: Gokey) {
    const { pageName, kind, args } = this.recordParams(logkey, gmkey, gokey);
    const gavello = this.nativeModule();
    if (this.isThirdGroupAPI) {
      const event = { type: kind.name, eventId: kind.id, eventid: kind.id, name: pageName, pageName };
      gavello.commitgvlq?.({ ...event, ...emptyArgs, arg1: logkey, ...containerParams(args) });
    } else if (gavello.customAdvance) gavello.customAdvance(pageName, kind.id, logkey, "", "", args);
    else gavello.commitgvlq?.(kind.name, kind.id, pageName, "", logkey, "", "", args);
    return true;
  }

  override enter(pageOptions?: PageOptions, params?: object) {
    const { pageName, url, args } = this.pageViewParams(pageOptions, params);
    const gavello = this.nativeModule();
    // Here the container needs commitgvlq as well; without it the view goes out through the
    // positional calls below.
    if (this.isThirdGroupAPI && gavello.commitgvlq) {
      const event = { type: "enter", eventId: "-1", eventid: "-1", name: pageName, pageName, comName: url };
      gavello.commitgvlq({ ...event, ...emptyArgs, ...containerParams(args) });
    } else if (gavello.enterEvent) gavello.enterEvent(pageName, args);
    else gavello.commit?.("enter", pageName, url, args);
    return true;
  }

  override updateNextPageProperties(properties?: object) {
    if (!isObject(properties)) return;
    const gavello = this.nativeModule();
    const event = nextPageEvent(properties);
    if (this.isThirdGroupAPI) gavello.commitgvlq?.(event);
    else gavello.commitgvlq?.(event.type, -1, "", "", "", "", "", event.param);
  }

  override updatePageGvlqparam(params?: object) {
    this.passAsJson("updatePageGvlqparam", params);
  }

  override updateNextPageGvlqparam(params?: object) {
    this.passAsJson("updateNextPageGvlqparam", params);
  }

  private passAsJson(name: keyof Gavello, params: unknown) {
    if (!isObject(params)) return;
    const gvlqParamJson = cleanJson(params);
    // The container gets an object with the JSON text under gvlqParamJson; elsewhere the bare text
    // is the only argument.
    this.nativeModule()[name]?.(this.isThirdGroupAPI ? { gvlqParamJson } : gvlqParamJson);
  }

  override skipPage() {
    this.nativeModule().skipPage?.();
  }

  override pageAppear() {
    // changeAppearance runs first, whether or not the module has the call, and its result decides
    // whether the module is told.
    if (this.changeAppearance(true)) this.nativeModule().pageAppear?.();
  }

  override pageDisappear() {
    if (this.changeAppearance(false)) this.nativeModule().pageDisAppear?.();
  }

  override setExposureView(a: unknown, b: unknown, c: unknown) {
    const gavello = this.nativeModule();
    gavello.setExposureView?.(a, b, c);
    return !!gavello.setExposureView;
  }
}

/** Versions of the container differ in the name under which they look for the parameters. */
function containerParams(args: object) {
  // The flag comes last so that an argument of the same name can't replace it. Both names refer to
  // one object: { a: 1 } arrives under each as { a: 1, isThirdGroupAPI: "1" }.
  const param = { ...args, isThirdGroupAPI: "1" };
  return { param, params: param };
}
