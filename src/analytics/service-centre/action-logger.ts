/*
 * Keeps a visitor's sessions and turns each recorded action into one log record. `initConfig` has
 * to come before `startSession` and `record`, which otherwise just print a notice;
 * `startSessionWithToken` works without it. `record` finds the session by its token, hands a copy
 * of the data to `sendAction`, and then moves the session on, so that the next action is measured
 * from this one. Configuration and sessions live in the closure, and the getters return the live
 * objects.
 */
import { attempt } from "../../shared/guarded";
import { serviceActionChecksum, serviceActionLogkey } from "../../shared/settings/analytics";
import { asRecord, isObject, type UnknownRecord } from "../../shared/values/objects";
import { cloneJson } from "../../shared/values/parse-json";
import { encodeText } from "../../shared/values/text-encoding";
import { neverThrowing } from "../common/quietly";
import { type ActionConfig, type ActionSession, sendAction } from "./action-record";

const maxTokenLength = 64;
/** Where the visitor's nick may stand, best first. */
const nickCookies = ["_nk_", "_w_vndq_nick", "lgc", "tracknick"];
const notConfigured = "请先使用DARizEzivuzi.initConfig方法配置appname！";

/** `XLogTracker`: records what a visitor does, in sessions that measure the time from one action to the next. */
export function createActionLogger() {
  let config: ActionConfig | null = null;
  const sessions: ActionSession[] = [];
  // Compares strictly, so the tokens 1 and "1" are two sessions. An unknown token gives -1.
  const indexOf = (token: unknown) => sessions.findIndex((session) => session.token === token);

  const newSession = (token: unknown, { sessionType }: UnknownRecord): ActionSession => ({
    token,
    sessionType: sessionType || "",
    lastTimestamp: Date.now(),
  });

  return neverThrowing({
    initConfig(given: unknown) {
      // The field has to be there, whatever its value. A refused call leaves an earlier
      // configuration in force.
      if (!isObject(given) || !("appname" in given)) {
        return console.log("XLogTracker.initConfig必须传入业务所属appname，请确认不会与其它业务重复");
      }
      if (config) console.log("重复调用了DARizEzivuzi.initConfig方法，正在覆写配置");
      const settings = {
        key: String(given.key || serviceActionLogkey),
        checksum: String(given.checksum || serviceActionChecksum),
        nick: attempt(readNick) ?? "",
      };
      // The page's own object, unless that is frozen.
      config = attempt(() => Object.assign(given, settings)) ?? { ...given, ...settings };
    },
    getConfig: () => config,
    getTokens: () => sessions,

    startSessionWithToken(options: unknown) {
      if (!isObject(options) || !("token" in options)) {
        console.log("window.XLogTracker.startSessionWithToken方法必须传入token配置项！");
      } else if (indexOf(options.token) >= 0) {
        console.log("window.XLogTracker.startSessionWithToken方法中传入了已有的token值");
      } else sessions.push({ ...newSession(options.token, options), lastactiontype: "" });
    },

    /** Returns the new session's token. */
    startSession(options?: unknown) {
      if (!config) return console.log(notConfigured);
      // The first two characters, "0.", are dropped; the second argument caps the length and is
      // not an end position.
      const token = Math.random().toString(15).substr("0.".length, maxTokenLength);
      const index = indexOf(token);
      // A token already in use has its session replaced in place, so no token stands in the list
      // twice.
      sessions[index < 0 ? sessions.length : index] = newSession(token, asRecord(options));
      return token;
    },

    record(token: unknown, recordData: unknown) {
      // For an unknown token this reads index -1, which is undefined, and the call ends without a
      // notice.
      const session = sessions[indexOf(token)];
      if (!session) return;
      if (!isObject(recordData)) return console.log("调用XLogTracker.record传入參數必须是对象");
      if (!("actionDescription" in recordData && "actionType" in recordData)) {
        return console.log("调用XLogTracker.record必须指定actionDescription和actionType");
      }
      const action = attempt(() => cloneJson(recordData));
      if (!action)
        return console.log("调用XLogTracker.record所传入参数不是标准的JSON对象导致转译错误，record失败");
      if (!config) return console.log(notConfigured);
      // One reading serves both the record and the session, so no time is lost or counted twice
      // between two actions.
      const now = Date.now();
      sendAction(action, session, config, now);
      // Has to follow `sendAction`, which still reads the previous action's time and type; set
      // earlier, they would give a duration of 0.
      session.lastTimestamp = now;
      session.lastactiontype = encodeText(action.actionType ?? "");
    },

    endSession(token: unknown) {
      const index = indexOf(token);
      // Without the check, -1 would make `splice` remove the last session.
      if (index >= 0) sessions.splice(index, 1);
    },
  });
}

function readNick() {
  const { cookie } = document;
  const values = nickCookies.map((name) => new RegExp(`${name}=([^;]*)`).exec(cookie)?.[1]);
  // A cookie that is present but empty still wins over later names. A malformed escape throws
  // here, and the caller then uses an empty nick.
  return decodeURIComponent(values.find((value) => value !== undefined) ?? "");
}
