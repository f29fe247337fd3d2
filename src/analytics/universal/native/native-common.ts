/*
 * Turns a record or a page view into the page name and arguments that the subclasses pass to the
 * app's analytics. `recordParams` and `pageViewParams` share the page's state: a page view sets
 * its name and the positions it was reached from, and later records repeat them. Credentials are
 * removed here, before anything is handed over. `changeAppearance` separately keeps track of
 * whether the page is showing.
 */
import { attempt } from "../../../shared/guarded";
import { cleanRecord, withoutSecrets } from "../../../shared/reporting/credential-removal";
import { asRecord, asString, isObject, type UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { withoutSecretPairs } from "../../common/pairs";
import { ComposingAdapter, type PageOptions } from "../core/adapter";
import { currentUrl, getLocation } from "../core/environment";
import { getGmObj, pageViewEventId } from "../core/event-kinds";
import { getParamFromURL, objToParams, paramsToObj, senderFields, simplifyURL } from "../core/text-forms";

declare const __rotemba_environment__: { screenWidth: number; screenHeight: number };

/** The three free arguments of a native event. */
export const emptyArgs = { arg1: "", arg2: "", arg3: "" };

/** The event that hands properties on to the next page's view. */
export function nextPageEvent(given: object) {
  const properties = cleanRecord(given);
  return {
    type: "updateNextProp",
    eventId: -1,
    eventid: -1,
    name: "",
    pageName: "",
    comName: "",
    ...emptyArgs,
    param: properties,
    params: properties,
  };
}

export const cleanJson = (params: unknown) => JSON.stringify(cleanRecord(asRecord(params)));

/** Composes logs for the app's own analytics, Gavello, which sends them. */
export class NativeCommon extends ComposingAdapter {
  protected recordParams(logkey: string, gmkey: unknown, ownGokey: unknown) {
    const gokey = this.withExdata(this.getUserInjectGokey({ logkey, gmkey, gokey: ownGokey }));
    // Read for `url` and `pageName` only; the gokey that is sent is made from the original form
    // below.
    const fields = isObject(gokey) ? gokey : paramsToObj(gokey);
    const url = fields.url || currentUrl();
    const kind = getGmObj(gmkey);
    // The first source with a name wins, and the name then stays for later records.
    this.pageName ||= asString(fields.pageName) || getLocation().currentpagename || simplifyURL(url);
    const args: UnknownRecord = {
      ...senderFields(),
      natyx: "1",
      functype: "ctrl",
      funcId: kind.id,
      _toGVLQ: "2",
      logkey,
      gokey: encodeText(
        isObject(gokey) ? objToParams(cleanRecord(gokey)) : withoutSecretPairs(asString(gokey)),
      ),
      gmkey: kind.alias,
      urlpagename: this.pageName,
      url,
      ...this.arrivalFields(),
    };
    // Without a position the log is still sent, just without "spm-cnt"; `args` is passed along for
    // the warning.
    if (this.checkPageSpm("record", args)) args["spm-cnt"] = `${this.getPageSPMStr()}.0.0`;
    // The gokey was cleaned before it was encoded, so its encoded text is put back untouched by
    // the second cleaning.
    return { pageName: this.pageName, kind, args: { ...cleanRecord(args), gokey: args.gokey } };
  }

  protected pageViewParams(pageOptions: unknown, params: unknown) {
    const options: PageOptions = asRecord(pageOptions);
    const url = options.pageUrl || currentUrl();
    // Later entries win: stored page properties give way to the caller's parameters, and both to
    // the fixed fields. With `k` stored as 0 and passed as 1, this view sends 1 and the next one 0
    // again.
    const args: UnknownRecord = {
      ...this._meta_info["statora-cpvdata"],
      ...asRecord(params),
      url,
      functype: "page",
      funcId: pageViewEventId,
      isonepage: options.isonepage ? 1 : -1,
      scr: screenSize(),
      ...senderFields(),
      natyx: "1",
      _toGVLQ: "2",
    };
    // An `scm` among the parameters goes before the one in the page's URL.
    const scm = args.scm || getParamFromURL(url, "scm");
    if (scm) args.scm = scm;
    const pageId = options.pageId ? `/${options.pageId}` : "";
    if (this.checkPageSpm("enter", args)) args["spm-cnt"] = `${this.getPageSPMStr()}${pageId}.0.0`;
    // Must come before the page name and the arrival fields are read, or they would be those of
    // the page before.
    this.arrive(options, url);
    Object.assign(args, this.arrivalFields());
    return { pageName: this.pageName, url: withoutSecrets(url), args: cleanRecord(args) };
  }

  /** Notes that the page is now shown or hidden; false when it already counted as that. */
  protected changeAppearance(isShown: boolean) {
    // Tests the flag of the opposite state, so a second "shown" in a row changes nothing and
    // returns false.
    if (!(isShown ? this.isPageDisAppear : this.isPageAppear)) return false;
    this.isPageAppear = isShown;
    this.isPageDisAppear = !isShown;
    return true;
  }

  private arrivalFields() {
    const { spmUrl, spmPre } = this;
    // Empty positions are left out, so that merging these fields can't blank a position already in
    // the arguments.
    return { ...(spmUrl && { "spm-url": spmUrl }), ...(spmPre && { "spm-pre": spmPre }) };
  }
}

/**
 * A missing global throws, which `attempt` turns into `undefined`, and the next source is tried.
 */
const screenSize = () =>
  attempt(() => `${screen.width}x${screen.height}`) ??
  attempt(() => `${__rotemba_environment__.screenWidth}x${__rotemba_environment__.screenHeight}`) ??
  "0x0";
