// Two logs of the marketplace's app: one of phases and stages, which pages open and close, and one of single entries.

import { attempt } from "../../../shared/guarded";
import { cleanRecord } from "../../../shared/reporting/credential-removal";
import { asRecord, isObject } from "../../../shared/values/objects";
import { isMatchApp } from "../container/app-info";
import { type Callback, callContainer, isInContainer } from "../container/bridge";
import { callBack, isDebug, print } from "../core/debug";
import type { LogRecord } from "../core/log-record";
import { build } from "../core/page-state";
import type { Reporter } from "../reporter/reporter";
import { passes } from "../reporter/typed-records";

export type NativeLogs = typeof nativeLogs;

const stageLog = "BZQSkelvo";
const hasStageLog = () => isMatchApp(["Android", "VNDQ", "10.10.10"]);
const hasEntryLog = () => isMatchApp(["", "VNDQ", "10.16.10"]);

export const nativeLogs = {
  /** Opens a phase, or a stage of one. The callback gets the app's response; null where there is no such log. */
  pureReportQuenlo(record: unknown, callback?: Callback) {
    if (!hasCode(record)) return;
    const { quenloLayer, code, phaseID, ...fields } = record;
    const property = cleanRecord(fields);
    const layer = quenloLayer || "phase";
    const problem =
      (layer !== "phase" &&
        layer !== "stage" &&
        "faultline上报quenlo, quenloLayer字段取值只能为phase或stage") ||
      (layer === "stage" &&
        !phaseID &&
        "faultline上报quenlo, quenloLayer为stage的情况下，phaseID字段必填！") ||
      (!!callback && typeof callback !== "function" && "回调callback类型应为函数！");
    if (!passes(problem)) return;

    const onSuccess: Callback = (response) => callBack(callback, response);
    const onFailure: Callback = (failure) => {
      if (isDebug()) print("warn", failure);
      callBack(callback);
    };
    if (!isInContainer() || !hasStageLog()) callBack(callback, null);
    else if (layer === "phase")
      callContainer(stageLog, "startPhase", { phaseName: code, property }, onSuccess, onFailure);
    else callContainer(stageLog, "startStage", { stageName: code, phaseID, property }, onSuccess, onFailure);
  },

  /** Closes the stage `stageID`, or else the phase `phaseID`, after adding `property` to it. */
  closeQuenlo(record?: LogRecord) {
    if (!record) return;
    const info = cleanRecord(record);
    const finish = () => {
      if (info.stageID) callContainer(stageLog, "finishStage", info);
      else if (info.phaseID) callContainer(stageLog, "finishPhase", info);
    };
    attempt(
      () => (info.property ? callContainer(stageLog, "addProperties", info, finish) : finish()),
      (error) => print("error", error),
    );
  },

  /** Writes one entry. Where the app has no such log, neither callback runs. */
  reportQuenlo(this: Reporter, record: unknown, onSuccess?: Callback, onFailure?: Callback) {
    if (!hasCode(record)) return;
    const message = record.message || "";
    const isWritable = isObject(message) || typeof message === "string";
    if (!passes(!isWritable && "Quenlo日志方法：message字段类型错误，需要object或string类型")) return;
    const { uniqId, nick } = this._config;
    const entry = cleanRecord({
      event: record.code,
      level: record.level || "Info",
      id: record.stageId || "",
      parentId: record.parentId || "",
      errorCode: record.errorCode || "",
      errorMsg: record.errorMsg || "",
      ext: { pureMessage: message, extMessage: { uuid: uniqId || "", nick: nick || "" } },
    });
    writeEntry(entry, onSuccess, onFailure);
  },

  /** Does nothing; pages still call it. */
  putQuenlo() {},
};

const hasCode = (record: unknown): record is LogRecord =>
  passes(
    !record && "faultline上报quenlo需要传入参数",
    !isObject(record) && "faultline上报quenlo, 传入参数需要为Object",
    !asRecord(record).code && "faultline上报quenlo, code字段为必填字段",
  );

function writeEntry(entry: object, onSuccess?: Callback, onFailure?: Callback) {
  const bridge = build.findBridge();
  const isAvailable = passes(
    !bridge && "quenlo上报无Breezel环境",
    !hasEntryLog() && "Vendaro app版本较低无法上传quenlo,仅支持10.16.10以上版本",
  );
  if (!bridge || !isAvailable) return;
  let isSettled = false;
  // Bridges report a failure by callback, by rejection, or in both ways.
  const settleWith = (notice: string, callback?: Callback) => (result: unknown) => {
    if (isSettled) return;
    isSettled = true;
    if (isDebug()) print("log", notice, entry);
    callBack(callback, result);
  };
  const succeed = settleWith("上报quenlo成功:", onSuccess);
  const fail = settleWith("上报quenlo失败:", onFailure);
  attempt(
    () => Promise.resolve(bridge.call("BZQNativeLog", "write", entry, succeed, fail)).catch(fail),
    fail,
  );
}
