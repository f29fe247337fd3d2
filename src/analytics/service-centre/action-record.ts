/*
 * Builds the log text of one action and sends it. What was done, the session's token and the
 * context are joined into one string of pairs, which passes through `withoutSecretPairs`. It then
 * goes to the page logger or, failing that, into the address of an image request. The session is
 * only read: the caller moves its time and type on after the call.
 */
import { attempt } from "../../shared/guarded";
import { sendImage } from "../../shared/network/beacon";
import { globalsByName } from "../../shared/runtime";
import { recordLogHost } from "../../shared/settings/analytics";
import { isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import { pairs, withoutSecretPairs } from "../common/pairs";
import { browserText, systemText } from "./client-names";

/**
 * Fields that the page adds, `appname` among them, are kept but have no declared type.
 */
export interface ActionConfig extends UnknownRecord {
  /** The records' logkey. */
  key: string;
  checksum: string;
  nick: string;
}

export interface ActionSession {
  /**
   * Any value that the page chose; it enters the record as text, without going through `pairs`.
   */
  token: unknown;
  sessionType: unknown;
  /** When it began, or had its last record. */
  lastTimestamp: number;
  /** URI-encoded. */
  lastactiontype?: string;
}

/** Sends one action: through the page logger where the page has it. */
export function sendAction(action: UnknownRecord, session: ActionSession, config: ActionConfig, now: number) {
  const what = pairs({
    actiontype: action.actionType,
    actiondescription: action.actionDescription,
    actionattrvalue: action.actionAttrValue,
    actionattrdescription: action.actionAttrDescription,
    userattrvalue: action.userAttrValue,
    userattrdescription: action.userAttrDescription,
  });
  const context = pairs({
    appname: config.appname,
    lastactiontime: session.lastTimestamp,
    timestamp: now,
    page: pageUrl(action.url),
    sessiontype: session.sessionType,
    extradata: JSON.stringify(extraData(action.extraData, session, now)),
    nick: config.nick,
  });
  const gokey = withoutSecretPairs(`${what}&token=${session.token}&${context}`, ["token"]);
  // The page logger gets the text as it is, whereas the image request needs it encoded to fit into
  // one parameter.
  if (window.tallyx?.record) window.tallyx.record(config.key, "", gokey, config.checksum);
  else
    requestImage(`//${recordLogHost}${config.key}?cache=${now}&gokey=${encodeText(gokey)}&logtype=2&gmkey=`);
}

/** A page counts as the same one under both schemes. */
function pageUrl(given: unknown) {
  // Without a given URL, the query and the hash are left out.
  const url =
    typeof given === "string" ? given : `${location.protocol}//${location.host}${location.pathname}`;
  return url.replace(/^http:/i, "https:");
}

function extraData(given: unknown, { lastactiontype, lastTimestamp }: ActionSession, now: number) {
  // Anything but a plain object counts as empty. The page's own screen, browser and system values
  // win if truthy, but its `lastactiontype` and `duration` are overwritten. With a last record at
  // 1000 and now at 4500, the duration is 3500.
  const own = isPlainObject(given) ? given : {};
  return {
    ...own,
    xtAvailScreen: own.xtAvailScreen || viewportSize(),
    // "Broswer" is how the log spells it.
    xtBroswer: own.xtBroswer || (attempt(() => browserText(navigator)) ?? "unknown"),
    xtOS: own.xtOS || systemText(navigator),
    lastactiontype,
    duration: now - lastTimestamp,
  };
}

function viewportSize() {
  const { documentElement, body } = document;
  // A zero falls through to the next source. The body may not exist yet, and if nothing has a size
  // the result is "0x0".
  const width = innerWidth || documentElement.clientWidth || body?.clientWidth || 0;
  const height = innerHeight || documentElement.clientHeight || body?.clientHeight || 0;
  return `${width}x${height}`;
}

function requestImage(url: string) {
  const slot = `img_${Math.random()}`;
  // The global reference keeps the image from being collected while its request is under way. The
  // random name keeps parallel requests apart.
  globalsByName[slot] = sendImage(url, () => (globalsByName[slot] = null));
}
