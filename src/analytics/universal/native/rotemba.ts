/*
 * Turns the shared analytics operations into calls on the mini-program host's "my" object. Page
 * and event calls go through callHost, which picks the newer or the older interface, while session
 * properties and spm queries use the host's general call with a logging action. Inherited helpers
 * build names, kinds and arguments first, and asMiniApp marks the arguments of records and page
 * views. Where the host lacks the function needed, nothing is sent.
 */
import { cleanRecord } from "../../../shared/reporting/credential-removal";
import { asRecord, isObject, type UnknownRecord } from "../../../shared/values/objects";
import type { Gokey, PageOptions } from "../core/adapter";
import { hostObjects, isBrevano } from "../core/environment";
import { pageViewEventId } from "../core/event-kinds";
import { cleanJson, emptyArgs, NativeCommon, nextPageEvent } from "./native-common";

const host = () => hostObjects().my ?? {};

/** Older hosts have only `reportAnalytics`, which takes a few of the calls, under names of its own. */
function callHost(name: string, data?: object, fallbackName?: string) {
  // A call without a fallback name is dropped on older hosts: skipPage, for example, sends nothing
  // there, while record still goes out as customAdvance.
  const my = host();
  if (!my.callGavello) {
    if (fallbackName) my.reportAnalytics?.(fallbackName, data);
  } else if (data) my.callGavello(name, data);
  else my.callGavello(name);
}

const loggingAction = (subType: string) => ({ type: "behavior", subType });

/**
 * The answer is narrowed to the one field asked for: { spmUrl: "a.b", other: 1 } gives { spmUrl:
 * "a.b" }. A response without it still calls back, with the field undefined.
 */
function askForSpm(subType: string, field: string, callback: (result: UnknownRecord) => void) {
  if (typeof callback !== "function") return;
  host().call?.("handleLoggingAction", loggingAction(subType), (response) =>
    callback({ [field]: asRecord(response)[field] }),
  );
}

/**
 * Drops the natyx entry and writes rotemba last, so an argument of that name can't override it: {
 * natyx: 1, a: 2 } becomes { a: 2, rotemba: "1" }.
 */
const asMiniApp = ({ natyx, ...args }: UnknownRecord) => ({ ...args, rotemba: "1" });

/** For mini-programs inside the group's own apps. */
export class StatoraRotemba extends NativeCommon {
  override _ENV = "rotemba";

  override record(logkey: string, gmkey?: string | number, gokey?: Gokey) {
    const { pageName, kind, args } = this.recordParams(logkey, gmkey, gokey);
    // An empty page name leaves out both name and pageName instead of sending them blank.
    const event = {
      type: kind.name,
      eventId: kind.id,
      comName: logkey,
      ...emptyArgs,
      arg1: logkey,
      param: asMiniApp(args),
      ...(pageName && { name: pageName, pageName }),
    };
    callHost("customAdvance", event, "customAdvance");
  }

  override enter(pageOptions?: PageOptions, params?: object) {
    const { pageName, url, args } = this.pageViewParams(pageOptions, params);
    const event = {
      type: "enter",
      eventId: pageViewEventId,
      eventid: "-1",
      pageName,
      name: pageName,
      comName: url,
      param: asMiniApp(args),
    };
    callHost("commitgvlq", event, "enter");
  }

  override updateNextPageProperties(given?: object) {
    const properties = asRecord(given);
    this.shiftSpm(properties);
    callHost("commitgvlq", nextPageEvent(properties), "enter");
  }

  override updatePageGvlqparam(params?: object) {
    callHost("updatePageGvlqparam", { gvlqParamJson: cleanJson(params) });
  }

  override updateNextPageGvlqparam(params?: object) {
    callHost("updateNextPageGvlqparam", { gvlqParamJson: cleanJson(params) });
  }

  override skipPage() {
    callHost("skipPage");
  }

  override pageAppear() {
    // The host is tested first, so on older hosts changeAppearance isn't called and whatever it
    // tracks stays as it was.
    if (host().callGavello && this.changeAppearance(true)) callHost("pageAppear");
  }

  override pageDisappear() {
    if (host().callGavello && this.changeAppearance(false)) callHost("pageDisappear");
  }

  override updatePageProperties(properties: object) {
    if (isObject(properties) && isBrevano())
      host().reportAnalytics?.("updatePageProperties", cleanRecord(properties));
    super.updatePageProperties(properties);
  }

  override updateSessionProperties(properties: object) {
    const extData = cleanRecord(asRecord(properties));
    host().call?.("handleLoggingAction", { ...loggingAction("updateSessionProperties"), extData });
  }

  override getPageSpmUrl(callback: (result: { spmUrl?: unknown }) => void) {
    askForSpm("getPageSpmUrl", "spmUrl", callback);
  }

  override getPageSpmPre(callback: (result: { spmPre?: unknown }) => void) {
    askForSpm("getPageSpmPre", "spmPre", callback);
  }
}
