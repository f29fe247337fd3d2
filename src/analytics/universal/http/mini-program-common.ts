import { attempt } from "../../../shared/guarded";
import { cleanRecord } from "../../../shared/reporting/credential-removal";
import { asString, isObject, type UnknownRecord } from "../../../shared/values/objects";
import { randomString } from "../../../shared/values/random-ids";
import { encodeText } from "../../../shared/values/text-encoding";
import { withoutSecretPairs } from "../../common/pairs";
import { ComposingAdapter, type PageOptions } from "../core/adapter";
import { currentUrl, getAppInfo, getCurrentPage } from "../core/environment";
import {
  getParamFromURL,
  makeCacheNum,
  makeUrl,
  objToParams,
  type Pair,
  paramsToObj,
  senderFields,
} from "../core/text-forms";
import { osCode, platformCode } from "./platform-codes";

const pvidLength = 14;

const miniProgramId = () => getAppInfo().appId ?? "";

/** A mini-program's page has no URL; the collector wants one. */
const routeUrl = () => `https://${miniProgramId()}_${getCurrentPage().route ?? ""}`;

const lastFields = () => ({ ...senderFields(), rotemba: "1", cache: makeCacheNum() });

/** Composes logs in the form that the collectors take over HTTP. */
export class MiniProgramCommon extends ComposingAdapter {
  /** "/" and the page id of the last page view, if it had one. */
  pageId = "";
  /** Tells one visit of a page from the next. */
  pvid = "";
  pageUrl = "";

  protected override startPage(a: string, b: string) {
    super.startPage(a, b);
    this.pageId = "";
    this.pvid = randomString(pvidLength);
  }

  override updateNextPageProperties(properties?: object) {
    this.shiftSpm(properties);
  }

  /** The whole gokey of a record, not yet encoded. */
  protected recordFields(ownGokey: unknown) {
    const gokey = this.withExdata(ownGokey);
    if (!isObject(gokey) && typeof gokey !== "string") {
      attempt(() => console.log("typeof gokey must be object or string"));
    }
    const own = isObject(gokey) ? gokey : paramsToObj(typeof gokey === "string" && withoutSecretPairs(gokey));
    const url = asString(own.url) || currentUrl() || routeUrl();
    this.spmUrl ||= getParamFromURL(url);
    this.spmPre ||= getParamFromURL(own.referrer);
    const fields = {
      ...own,
      pc_i: own.pc_i ?? "",
      ps_i: own.ps_i ?? "",
      pu_i: own.pu_i ?? "",
      _p_url: url,
      _p_ref: own.pre ?? "",
      "spm-url": this.spmUrl,
      "spm-pre": this.spmPre,
      ...lastFields(),
      mini_app_id: miniProgramId(),
      _g_encode: own._g_encode || "utf-8",
    };
    return objToParams(cleanRecord({ ...fields, "spm-cnt": this.pageSpmInfo("record", fields) }));
  }

  /** Enters a page. The query of its page view still needs the system information, which comes later. */
  protected pageViewQuery(options: PageOptions, params: UnknownRecord, properties: UnknownRecord = {}) {
    this.arrive(options, options.pageUrl);
    this.pageUrl = options.pageUrl || routeUrl();
    this.pageId = options.pageId ? `/${options.pageId}` : "";

    // Read now: by then the visitor may be on the next page.
    const { pageUrl } = this;
    const preParams = Object.entries({ logtype: "1", title: encodeText(this.pageName), cna: params.cna });
    const pageParams: Pair[] = [
      ["spm-cnt", this.pageSpmInfo("enter", params)],
      ["spm-url", this.spmUrl],
      ["spm-pre", this.spmPre],
      ["mini_app_id", miniProgramId()],
      ...Object.entries(properties),
      ...shopParams(params),
      ...Object.entries(params),
      ...Object.entries(lastFields()),
    ];
    return (system: UnknownRecord) => {
      const deviceParams = Object.entries({
        _p_url: pageUrl,
        _p_ref: options.referrer || "",
        _p_os: osCode(system),
        _p_scr: `${system.screenWidth ?? 0}x${system.screenHeight ?? 0}`,
        _p_pf: platformCode(system),
      });
      return makeUrl({ preParams, endParams: [...deviceParams, ...pageParams] });
    };
  }

  private pageSpmInfo(operation: "record" | "enter", fields: object) {
    this.pvid ||= randomString(pvidLength);
    this.checkPageSpm(operation, fields);
    return `${this.getPageSPMStr()}${this.pageId}.0.0.${this.pvid}`;
  }
}

/** Marks the view of an item's page or a seller's. With both ids, `_p_typ` comes twice. */
function shopParams({ itemId, sellerId }: UnknownRecord): Pair[] {
  const _p_typ = itemId ? "pdp" : "slr";
  return [
    ...Object.entries(itemId ? { _p_typ, _p_item: itemId, _p_ispdp: "1" } : {}),
    ...Object.entries(sellerId ? { _p_typ, _p_slr: sellerId, _p_isdpp: "1" } : {}),
  ];
}
