/*
 * Loads the push vendor's two scripts on demand, keeps the messaging object on
 * `window.__messaging`, and reports the browser's token to the site. Callers load first and ask
 * for the token afterwards; they get it back once the site has answered with code 200. Overlapping
 * calls share one load through the `loading` promise.
 */
import { addScript } from "../../../shared/network/script-element";
import { pushProject, pushPublicKey, pushSdkFolder, pushVendorDomain } from "../../../shared/settings/b2b";
import { asRecord } from "../../../shared/values/objects";
import { siteRequest } from "../../common/site-request";

interface Messaging {
  usePublicVapidKey(key: string): void;
  onTokenRefresh(listener: () => void): void;
  getToken(): Promise<string | null | undefined>;
}

declare global {
  interface Window {
    /** The push vendor's SDK. */
    firebase?: { initializeApp(project: object): void; messaging?(): Messaging };
    __messaging?: Messaging;
    /** Requests that the site's security script leaves alone. */
    wardelo_jsonp_ignore?: RegExp[];
  }
}

let loading: Promise<void> | undefined;

async function fetchSdk() {
  // Set before the first script is added. The dots are escaped so that they match as plain dots.
  window.wardelo_jsonp_ignore = [new RegExp(pushVendorDomain.replace(/\./g, "\\."))];
  await addScript(`${pushSdkFolder}firebase-app.js`).loaded;
  // Waits for the first script, because the messaging part attaches itself to the app part.
  await addScript(`${pushSdkFolder}firebase-messaging.js`).loaded;
  window.firebase?.initializeApp(pushProject);
  window.__messaging = window.firebase?.messaging?.();
  window.__messaging?.usePublicVapidKey(pushPublicKey);
  window.__messaging?.onTokenRefresh(() =>
    getPushToken().catch(() => console.error("push token not renewed")),
  );
}

/** Once a page, unless it fails; and not at all where another script has loaded the SDK. */
export async function loadPushSdk() {
  // During our own load `messaging` appears before the project is set up, so `loading` is checked
  // first; such a caller must wait below.
  if (!loading && window.firebase?.messaging) return;
  loading ??= fetchSdk().catch((error: unknown) => {
    // Lets a later call try again. Callers that are already waiting still get the error.
    loading = undefined;
    throw error;
  });
  await loading;
}

async function registerPushToken(token: string | null | undefined) {
  if (!token) throw "ERROR: endpoint is undefined";
  const response = await siteRequest.get(`/api/push/register.do?endPoint=${token}&from=fcm`);
  if (asRecord(response).responseCode !== 200) throw response;
  return token;
}

/** The browser's push token, once the site knows it. */
export async function getPushToken() {
  // The second way serves pages where another script has loaded the SDK and `fetchSdk` hasn't run.
  const messaging = window.__messaging ?? window.firebase?.messaging?.();
  return registerPushToken(await messaging?.getToken());
}
