import { sdkRecord } from "../../common/records";
import type { Library } from "../library";

export function rTracker({ events }: Library) {
  for (const name of ["start", "setRequest", "getResponse", "evoke", "evokeSuccess"] as const) {
    events.on(name, (payload) => sdkRecord(name, payload));
  }
  // Automatic attempts and universal links never get as far as `evokeFail`.
  events.on("beforeEvokeFail", (context) => sdkRecord("evokeFail", context));
}
