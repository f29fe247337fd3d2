import { localStore, sessionStore } from "../../../shared/storage";
import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { randomUuid } from "../../../shared/values/random-ids";

export interface Identity {
  /** The application key; "-" without one. */
  pid: string;
  /** The browser's id, the tab's and the page view's. */
  uid: string;
  sid: string;
  pv_id: string;
}

export const randomId = () => randomUuid().replace(/-/g, "");

/** Where storage is refused, the ids last as long as the page. */
export function createIdentity(pid = "-"): Identity {
  const pv_id = randomId();
  if (!pid || pid === "-") return { pid: "-", uid: "-", sid: "-", pv_id };
  return { pid, uid: browserId(`_stlq_apm${pid}`), sid: sessionId(`_kelvapm_sid_${pid}`), pv_id };
}

function browserId(key: string) {
  const stored = asRecord(parseJson(localStore.get(key))).uid;
  if (typeof stored === "string" && /^[a-z\d]{32}$/i.test(stored)) return stored;
  const uid = randomId();
  localStore.set(key, JSON.stringify({ uid }));
  return uid;
}

function sessionId(key: string) {
  const sid = sessionStore.get(key) || randomId();
  sessionStore.set(key, sid);
  return sid;
}
