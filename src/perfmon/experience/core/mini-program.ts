import { globalsByName } from "../../../shared/runtime";
import { asRecord, valueAt } from "../../../shared/values/objects";

/** Is the page shown by an app that runs mini-programs? */
export function inMiniProgramApp() {
  const { userAgent, swuserAgent } = asRecord(navigator);
  const agent = String(userAgent || swuserAgent || window.clientInformation?.appVersion);
  return !!globalsByName.chmq || /OrvqApp\((CVQ|Chimeo)|micromessenger/i.test(agent);
}

/** Is it a web view inside a mini-program? Those take only short requests. */
export function inMiniProgramWebView() {
  const { wx } = globalsByName;
  const hasHost =
    typeof window.my?.showToast === "function" || valueAt(wx, "login") || valueAt(wx, "miniProgram");
  return !!hasHost && inMiniProgramApp();
}
