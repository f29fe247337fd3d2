import { attempt } from "../../shared/guarded";
import { sendImage } from "../../shared/network/beacon";
import { withoutData } from "../../shared/reporting/credential-removal";
import { wakeOriginUrl } from "../../shared/settings/app-wake";
import { statisticsLogHost } from "../../shared/settings/error-reporting";
import { joinPairs } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import { globalConfig } from "./shared-values";

export function sdkErrorPixel(place: string, error: unknown) {
  const fields = {
    origin_url: wakeOriginUrl,
    sampling: 1,
    code: "callbeam-sdk-tracker",
    type: "manual",
    c1: globalConfig().get().star_id ?? "",
    success: false,
    message: "SDK 内部错误",
    c2: place,
    c3: withoutData(String(error)),
  };
  const pairs = joinPairs(fields, encodeText);
  sendImage(`//${statisticsLogHost}/faultline.3?${pairs}`);
}

/** The action's result; undefined when it throws, which is reported under `place`. */
export const reporting = <Result>(place: string, action: () => Result) =>
  attempt(action, (error) => sdkErrorPixel(place, error));

/** Settings that the configuration carries as JSON. Throws if they are broken. */
export const parseSettings = (json: unknown) => asRecord(json ? JSON.parse(String(json)) : {});

/** The same, but broken settings are reported under `place` and count as empty. */
export const readSettings = (json: unknown, place: string) =>
  reporting(place, () => parseSettings(json)) ?? {};
