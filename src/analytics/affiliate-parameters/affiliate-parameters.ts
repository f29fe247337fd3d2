import { callLogger } from "../../platform/logger";
import { affiliateParameters } from "./read-address";

const page = window as any;
page.tallyx ??= {};
if (!page.tallyx._statora_adlqparams) {
  page.tallyx._statora_adlqparams = { status: "init" };
  for (const parameters of affiliateParameters(location.href)) {
    callLogger("appendMetaInfo", "statora-gvlqparam", parameters);
  }
}
