import { withTimeout } from "../../../shared/async/with-timeout";
import { asRecord, type UnknownRecord } from "../../../shared/values/objects";
import type { ExperienceSdk } from "../core/contract";
import { isDebug, loggerState, maySend, type PageConfig, print, userInfoStates } from "./state";

/** As the arguments of a `log` call, these record nothing. */
const cancelled: unknown[] = [];
/** After this, entries go without the user. A later response still counts for those that follow. */
const userTimeoutMs = 10_000;

/** Runs before every `log` call: holds entries until the user is known, and keeps development out of the records. */
export const createLogHook = (sdk: ExperienceSdk) => (type?: string, data?: UnknownRecord) => {
  const settingsOfPage = () => {
    const { pv_id, page_id, spm_a, spm_b } = sdk.getConfig();
    return { action: "setConfig", arguments: [{ pv_id, page_id, spm_a, spm_b }] };
  };
  const state = loggerState();
  const config = state._pageConfig;
  const needsUser = config?.getUserInfoUrl && !sdk.getConfig("uid") && typeof fetch === "function";
  if (needsUser && state._getUserInfo === userInfoStates.notAsked) {
    state._getUserInfo = userInfoStates.asking;
    withTimeout(addUser(sdk, config), userTimeoutMs, () => {}).then(() => {
      state._getUserInfo = userInfoStates.done;
      window.VUZ_QUEUE?.push(...(window.RERAD_QUEUE?.splice(0) ?? []), settingsOfPage());
    });
  }
  if (state._getUserInfo === userInfoStates.asking) {
    // By then the visitor may be on another page of the application.
    const call = { action: "log", arguments: [type, { ...data, ts: Date.now() }] };
    (window.RERAD_QUEUE ??= []).push(settingsOfPage(), call);
    return cancelled;
  }
  if (!maySend()) {
    console.log("开发环境，不发送vuz数据日志", type, data, sdk.getConfig());
    return cancelled;
  }
  if (isDebug()) print.log("测试环境上报了vuz数据日志", type, data, sdk.getConfig());
  return undefined;
};

/** Never rejects. */
async function addUser(sdk: ExperienceSdk, { getUserInfoUrl = "", responseDataTransfer }: PageConfig) {
  try {
    const response = await fetch(getUserInfoUrl, {
      method: "GET",
      mode: "cors",
      credentials: "include",
      headers: { "content-type": "application/json" },
    });
    const { username, uid } = (responseDataTransfer ?? readUser)(await response.json());
    sdk.setConfig({ username, uid });
  } catch (error) {
    print.error("获取用户信息失败", error);
  }
}

function readUser(response: unknown) {
  const { name, nickName, empName, accountId, empId, loginAccountId } = asRecord(asRecord(response).data);
  return { username: name || nickName || empName, uid: accountId || empId || loginAccountId };
}
