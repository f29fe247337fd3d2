/*
 * Builds the toolkit that the bar's modules share and also publishes it on `LMR` as
 * `globalToolFn`. It joins the common helpers, the instance registry and the document helpers with
 * functions bound to this bar's settings, lazy runner and fragment client. Members written out in
 * the object win over spread ones of the same name.
 */
import { marketplaceMemberHost } from "../../../../shared/settings/mall";
import { decodeFormValue, unparam } from "../../../../shared/urls/unparam";
import { merge, mix } from "../../../../shared/values/mix";
import { substitute } from "../../../../shared/values/substitute";
import { createSiteNavConfig } from "../../common/account-urls";
import { createFragmentClient, fragmentTimeoutSeconds } from "../../common/fragments";
import { createInstanceRegistry } from "../../common/instances";
import { createLazyRunner, type SmartLazy } from "../../common/lazy-runner";
import { nickMarkup } from "../../common/text";
import { commonToolkit } from "../../common/toolkit";
import { loadCallbackScript } from "../callback-script";
import { documentHelpers } from "../document-helpers";
import LMR from "./lmr";

const siteNavConfig = createSiteNavConfig();
// Changes the shared settings before the toolkit is built from them. `showSellerMark` falls back
// on this address when the page names none.
siteNavConfig.sellerNameLink = `//${marketplaceMemberHost}/member/fresh/account_security.htm`;

const runLazily = createLazyRunner();
const smartLazy: SmartLazy = (...args) => {
  // Read at the call, as the body may not exist yet when the module loads. An element stored
  // earlier is kept.
  LMR.elCont.bodyEl ||= document.body;
  runLazily(...args);
};

/**
 * The address must come without a query, since one is appended here with its own question mark.
 */
const fetchFragment = createFragmentClient((url, callbackName, onDone) =>
  loadCallbackScript(`${url}?zvh_callback=true`, callbackName, fragmentTimeoutSeconds, onDone),
);

const tool = {
  ...commonToolkit(siteNavConfig),
  ...createInstanceRegistry(LMR, LMR.Global),
  ...documentHelpers,
  siteNavConfig,
  smartLazy,
  unparam,
  mix,
  merge,
  substitute,
  decode: decodeFormValue,
  // Missing or empty text is returned as it is, without being decoded.
  decodeNick: (text?: string) => text && nickMarkup(decodeFormValue(text)),
  endsWith: (text: string, suffix: string) => text.endsWith(suffix),
  keys: Object.keys,
  /** The callback hears nothing of a failure. */
  requestFragment(name: string | undefined, callback: (html: string) => void) {
    // Only `undefined` counts as a failure. An empty fragment still reaches the callback, which
    // lets `loadOnFirstOpening` stop listening.
    fetchFragment(name, (html) => html === undefined || callback(html));
  },
};

Object.assign(LMR, { globalToolFn: tool });

export default tool;
