import { withTimeout } from "../../../shared/async/with-timeout";
import { secureScheme } from "../../../shared/settings/url-parts";
import { asArray, asRecord } from "../../../shared/values/objects";
import type { Page } from "../../common/page";
import { siteRequest } from "../../common/site-request";
import { recordFooter } from "../records";
import { type CacheKey, NotificationDialog } from "../widgets/notification-dialog";
import { fetchDialogOptions } from "./location-service";
import { getPushToken, loadPushSdk } from "./push-sdk";

interface PushResult {
  status: "success" | "error";
  /** The token, an error, or the result of the step that decided. */
  data: unknown;
  msg: string;
}

/** `__notifier`. Subscribing rejects with a {@link PushResult} too. */
export interface Notifier {
  /** Notifications are allowed, but the site doesn't know this browser yet. */
  checkCanSubscribe(): Promise<boolean>;
  checkIsAlreadySubscribe(): Promise<boolean>;
  /** Stays pending when the visitor closes the dialog, or has seen it too recently. */
  subscribe(scene?: string, cacheKey?: CacheKey): Promise<PushResult>;
  subscribeNoDialog(): Promise<PushResult>;
  unsubscribe(): Promise<boolean>;
}

const stepTimeoutMs = 15_000;

const success = (data: unknown): PushResult => ({ status: "success", data, msg: "" });
const failure = (msg: string, data?: unknown): PushResult => ({ status: "error", data: data || {}, msg });

function fail(cause: unknown): never {
  throw failure("fail", cause);
}

/** For steps that wait for a server or a script. What waits for the visitor has no limit. */
const inTime = <Value>(step: Promise<Value>) =>
  withTimeout(step, stepTimeoutMs, () => Promise.reject(new Error("timeout")));

const record = (action: string) => recordFooter("notification", action);

/** Nothing unless the site reports success. */
async function callPushApi(path: string) {
  const response = asRecord(await inTime(siteRequest.get(`/api/push/${path}`)).catch(() => undefined));
  return response.responseCode === 200 ? response : undefined;
}

/** Undefined when that can't be known. */
async function isRegistered() {
  if (window.Notification?.permission !== "granted") return undefined;
  const settings = await callPushApi("getMPushSetting.do?from=fcm");
  return settings && asArray(settings.entity).length > 0;
}

/** Makes ready to subscribe. For a browser that is registered already, it renews the token and has the result. */
async function prepare() {
  if (location.protocol !== secureScheme || !navigator.serviceWorker) throw failure("不支持service worker");
  await inTime(navigator.serviceWorker.ready.then(loadPushSdk)).catch(fail);
  return (await isRegistered()) ? inTime(getPushToken()).then(success, fail) : undefined;
}

async function askPermission() {
  if ((await window.Notification?.requestPermission()) !== "granted") {
    record("userRefusePermission");
    throw failure("用户拒绝授权");
  }
  const token = await inTime(getPushToken()).catch((error: unknown) => {
    record("subscribeFail");
    return fail(error);
  });
  record("subscribeSuccess");
  return success(token);
}

let latest: { dialog: NotificationDialog; outcome: Promise<PushResult> } | undefined;

/** `earlier` is the dialog that was the latest at the tap. */
async function subscribeWithDialog(sceneKey: string, cacheKey: CacheKey, earlier: typeof latest) {
  const options = await inTime(fetchDialogOptions(sceneKey));
  if (!options) throw failure("在当前场景下，后端没有相应数据，请检查数据");
  // Another tap's dialog may have come meanwhile, and may have been answered already.
  if (latest && (latest !== earlier || latest.dialog.showState)) return latest.outcome;
  let onSure = () => {};
  const outcome = new Promise<PushResult>((resolve) => {
    onSure = () => resolve(askPermission());
  });
  const dialog = new NotificationDialog({ ...options, sceneKey, cacheKey, sureBtnCb: onSure });
  dialog.show();
  // One that was seen too recently doesn't show, and so is never answered.
  if (dialog.showState) latest = { dialog, outcome };
  return outcome;
}

const notifier: Notifier = {
  checkCanSubscribe: async () => (await isRegistered()) === false,
  checkIsAlreadySubscribe: async () => (await isRegistered()) === true,

  async subscribe(scene = "chat", cacheKey = "notificationCache-default") {
    const earlier = latest;
    const renewed = await prepare();
    if (renewed) return renewed;
    record("requestPermission");
    const result = await subscribeWithDialog(scene, cacheKey, earlier).catch(fail);
    record("subscribeSuccess");
    return success(result);
  },

  async subscribeNoDialog() {
    const renewed = await prepare();
    if (renewed) return renewed;
    const result = await askPermission();
    console.log("订阅成功：");
    return result;
  },

  unsubscribe: async () =>
    Boolean(
      await callPushApi("updateMPushSetting.do?from=fcm&pushSetting=wap_pxo_offline_msg:0,wap_new_inquiry:0"),
    ),
};

export function installNotifier({ query }: Page) {
  window.__notifier = notifier;
  // A switch for testers.
  const { __notificationConfig__: wanted } = query;
  if (wanted === "true") {
    notifier.subscribe("chat", true).then(
      () => console.log("subscribe success"),
      () => console.log("subscribe fail"),
    );
  } else if (wanted === "false") {
    notifier.unsubscribe().then((isDone) => console.log(isDone ? "unsubscribe success" : "unsubscribe fail"));
  }
}
