import { asString, isObject } from "../../../shared/values/objects";
import { Common, type PageOptions, printWarning } from "./common";
import { getLocation } from "./environment";
import { getParamFromURL, objToParams, simplifyURL } from "./text-forms";

export type { Gokey, PageOptions } from "./common";

/** An SDK object that knows its page's position. */
export class Adapter extends Common {
  override getPageSPM() {
    return this.spmAB;
  }

  getPageSPMStr() {
    return this.spmAB.join(".");
  }
}

/** Where no page logger runs, the adapter itself follows the visitor from page to page and composes the logs. */
export class ComposingAdapter extends Adapter {
  override setPageSPM(a: string, b: string, callback?: () => void) {
    if (a && b) this.startPage(a, b);
    if (typeof callback === "function") callback();
  }

  protected startPage(a: string, b: string) {
    this.spmAB = [a, b];
    this.pageName = "";
  }

  /** A link is being followed: it will have opened the next page. */
  protected shiftSpm(properties: unknown) {
    if (!isObject(properties)) return;
    this.spmPre = this.spmUrl;
    this.spmUrl = asString(properties["spm-url"] || properties.spmUrl);
  }

  /** Notes the name of a page that is entered, and the way that led to it. */
  protected arrive(options: PageOptions, url: unknown) {
    this.spmUrl = options.spmUrl || options["spm-url"] || getParamFromURL(url) || this.spmUrl;
    this.spmPre = options.spmPre || options["spm-pre"] || getParamFromURL(options.referrer) || this.spmPre;
    this.pageName = options.pageName || getLocation().currentpagename || simplifyURL(url);
  }

  /** Whether the page has a position. If not, the developer is shown the log that goes without. */
  protected checkPageSpm(operation: "record" | "enter", fields: object) {
    const spm = this.getPageSPMStr();
    if (spm && spm !== "0.0") return true;
    printWarning(`please setPageSPM before ${operation} about ${JSON.stringify(fields)}`);
    return false;
  }

  /** The gokey with the fields that every record carries. */
  protected withExdata(given: unknown) {
    const gokey = given ?? "";
    const exdata = this._meta_info["statora-exdata"];
    if (!exdata) return gokey;
    if (typeof gokey === "string") return [gokey, objToParams(exdata)].filter(Boolean).join("&");
    return isObject(gokey) ? { ...exdata, ...gokey } : gokey;
  }
}
