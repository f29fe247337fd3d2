import { attempt } from "../../../shared/guarded";
import { pageViewLogHost } from "../../../shared/settings/analytics";
import { asRecord, asString, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { getContext } from "../core/environment";
import { firstOutcome } from "../core/first-outcome";
import { getEtagUrl } from "../core/text-forms";
import { defaultTimeoutMs, get } from "./log-request";

const key = "__ETAG__CNA__ID__";
const minErrorStatus = 400;

/** No log may wait for good: where the host lacks the function, throws or stays silent, the response is empty. */
function askHost(
  name: "getStorage" | "getSystemInfo",
  params: object,
  onDone: (response: UnknownRecord) => void,
) {
  const host = getContext();
  const ask = host[name];
  if (!ask) return onDone({});
  const finish = firstOutcome<unknown>(
    (response) => onDone(asRecord(response)),
    defaultTimeoutMs,
    () => ({}),
  );
  attempt(
    () => Reflect.apply(ask, host, [{ ...params, success: finish, fail: finish }]),
    () => finish({}),
  );
}

export const readSystemInfo = (onDone: (info: UnknownRecord) => void) => askHost("getSystemInfo", {}, onDone);

/** The device id from the host's storage, else from the collector; "" when neither has one. */
export function findDeviceId(requestMethodName: string | undefined, onDone: (id: string) => void) {
  askHost("getStorage", { key }, (stored) => {
    const storedId = asString(valueAt(stored, "data", "cna"));
    if (storedId) return onDone(storedId);
    get(getEtagUrl(pageViewLogHost), { dataType: "text", requestMethodName }, (outcome) => {
      const { failure, data, status, statusCode } = asRecord(outcome);
      // Most hosts call any response a success. A piece of an error page must not be stored as the id.
      const isErrorPage = Number(statusCode ?? status) >= minErrorStatus;
      const id = failure || isErrorPage ? "" : idInScript(asString(data));
      if (id) attempt(() => storeId(id));
      onDone(id);
    });
  });
}

/** The collector responds with a script for pages, whose second statement assigns the id. */
const idInScript = (script: string) => script.split(";")[1]?.split("=")[1]?.replace(/"/g, "") ?? "";

function storeId(cna: string) {
  const host = getContext();
  // Only the asynchronous call has the same form in all hosts.
  if (host.setStorage) host.setStorage({ key, data: { cna } });
  else host.setStorageSync?.({ key, data: { cna } });
}

/** The fields that mark all logs of a launch from the debugging tool; undefined for any other launch. */
export function launchDebugFields() {
  const launchOptions = attempt(() => getContext().getLaunchOptionsSync?.());
  const id = asString(valueAt(launchOptions, "query", "miniappDebugId")).trim();
  if (!id) return undefined;
  const pieces = id.split("_");
  return {
    statora_work_no: pieces.length > 2 ? pieces[1] : id,
    statora_track_debug_id: id,
    statora_flag: "statora_test",
  };
}
