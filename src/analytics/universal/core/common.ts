import { attempt } from "../../../shared/guarded";
import { asRecord, isObject } from "../../../shared/values/objects";
import { neverThrowing } from "../../common/quietly";
import { Channel } from "./channel";
import { isMergedKey, type MetaInfo, refusalOf } from "./meta-keys";

/** `a=1&b=2`, or the same as an object. */
export type Gokey = string | object;

export interface PageOptions {
  pageName?: string;
  pageUrl?: string;
  pageId?: string;
  referrer?: string;
  /** The position of the link that opened the page. */
  spmUrl?: string;
  "spm-url"?: string;
  /** That of the link which opened the page before it. */
  spmPre?: string;
  "spm-pre"?: string;
  isonepage?: boolean;
}

/** These reach a host or serialise the caller's data. What fails in them is printed, never thrown. */
const guardedOperations = [
  "record",
  "enter",
  "updatePageProperties",
  "updateNextPageProperties",
  "updatePageGvlqparam",
  "updateNextPageGvlqparam",
  "skipPage",
  "pageAppear",
  "pageDisappear",
  "setExposureView",
  "updateSessionProperties",
  "getPageSpmUrl",
  "getPageSpmPre",
  "setMetaInfo",
  "appendMetaInfo",
] as const;

/** Some script contexts have no console. */
export const printError = (message: unknown) => attempt(() => console.error(message));
export const printWarning = (message: unknown) => attempt(() => console.warn(message));

/** Every operation of the SDK. Those that log do nothing here; an adapter overrides what its environment can do. */
export class Common extends Channel {
  _ENV = "Node";
  /** The page's position: site and page. */
  spmAB = ["0", "0"];
  spmUrl = "";
  spmPre = "";
  pageName = "";
  isPageDisAppear = true;
  isPageAppear = false;
  _meta_info: MetaInfo = {};

  /** A new SDK object; `options` presets any of its fields. */
  static create<Sdk extends Common>(this: new () => Sdk, options?: object): Sdk {
    const sdk = new this();
    Object.assign(sdk, options);
    for (const name of guardedOperations) {
      const { [name]: value } = neverThrowing({ [name]: sdk[name] }, printError);
      Object.defineProperty(sdk, name, { value, writable: true, configurable: true });
    }
    sdk.onCreate();
    return sdk;
  }

  /** A class whose instances have these operations and initial fields, on top of this one's. */
  static extend(members: object): typeof Common {
    // biome-ignore lint/complexity/noThisInStatic: derived classes can be extended in turn
    class Derived extends this {
      constructor() {
        super();
        // The parent's initial fields stand on the instance, where they would hide those of the prototype.
        Object.assign(this, members);
      }
    }
    Object.assign(Derived.prototype, members);
    return Derived;
  }

  /** Runs once the options of `create` are in place. */
  protected onCreate() {}

  record(_logkey: string, _gmkey?: string | number, _gokey?: Gokey, _method?: string): unknown {
    return undefined;
  }
  setPageSPM(_a: string, _b: string, _callback?: () => void) {}
  getPageSPM(): string[] | undefined {
    return undefined;
  }
  /** A page view. */
  enter(_pageOptions?: PageOptions, _params?: object): unknown {
    return undefined;
  }

  updatePageProperties(properties: object) {
    if (isObject(properties)) this.setMetaInfo("statora-cpvdata", properties);
  }
  updateNextPageProperties(_properties?: object) {}
  updatePageGvlqparam(_params?: object) {}
  updateNextPageGvlqparam(_params?: object) {}
  skipPage() {}
  pageAppear() {}
  pageDisappear() {}
  setExposureView(..._args: unknown[]): unknown {
    return undefined;
  }
  updateSessionProperties(_properties: object) {}
  getPageSpmUrl(_callback: (result: { spmUrl?: unknown }) => void) {}
  getPageSpmPre(_callback: (result: { spmPre?: unknown }) => void) {}

  getUserInjectGokey(record: { logkey: string; gmkey: unknown; gokey: unknown }) {
    const inject = this._meta_info["statora-inject-record-gokey"];
    return typeof inject === "function" ? inject(record) : record.gokey;
  }

  setMetaInfo(key: string, value: unknown, _options?: unknown) {
    const refusal = refusalOf(key, value);
    if (refusal) this.catchException(refusal);
    else this._meta_info[key] = value;
  }

  appendMetaInfo(key: string, value: unknown) {
    if (!isMergedKey(key)) this.setMetaInfo(key, value);
    else if (isObject(value)) this._meta_info[key] = { ...this._meta_info[key], ...value };
    else this.catchException(refusalOf(key, value));
  }

  getMetaInfo(key: string, callback?: (value: unknown) => void): unknown {
    if (typeof callback !== "function") return this._meta_info[key];
    callback(this._meta_info[key]);
    return undefined;
  }

  catchException(message: unknown) {
    printError(message);
  }
}

/** An SDK object of a class, or of a module's default class. */
export function createTallyxInstance(source: typeof Common | { default: typeof Common }, options?: unknown) {
  return ("default" in source ? source.default : source).create(asRecord(options));
}
