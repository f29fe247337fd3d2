import type { LogParams } from "../../../platform/contracts/logger";
import { attempt } from "../../../shared/guarded";
import { asRecord } from "../../../shared/values/objects";
import { quietly } from "../../common/quietly";
import { objectSetting } from "../core/meta-info";
import { type NativeStep, state, tallyx } from "../core/state";
import { cleanLog } from "../transport/clean-log";
import { isToGVLQ2 } from "./channel-choice";

const nativeVersion = "v20211118";
/** The limit that the channel is asked to keep. */
const channelTimeoutMs = 2000;
/** Our own, for an app that never calls back. */
const silenceTimeoutMs = 5500;

/** What the app is given with every log. */
export function nativeContext() {
  const { spm_cnt, spm_url, spm_pre } = state.spm;
  return {
    "spm-cnt": spm_cnt,
    "spm-url": spm_url,
    "spm-pre": spm_pre,
    gvlqparam: objectSetting("statora-gvlqparam"),
    toGVLQVersion: nativeVersion,
  };
}

/**
 * Hands a page view ("pv") or a record ("tlxq") to the app, if there is a way. `onDone` is called once in any
 * case; the outcome is left in `tallyx._$` under the step's name.
 */
export function sendNatively(
  kind: "pv" | "tlxq",
  data: LogParams,
  onDone: () => void,
  onException?: (error: unknown) => void,
) {
  const channels = tallyx.statoraToGVLQ;
  if (!channels) return onDone();
  const isSecond = isToGVLQ2();
  const name = isSecond ? "toGVLQ2" : "toGVLQ";
  const channel = channels[name];
  state.where_to_sendlog_gvlq = {
    statoraToGVLQ: channels,
    toGVLQName: channels.hasNativeLogger ? name : "toGVLQ2",
  };

  let isDone = false;
  const finish = (step: NativeStep) => {
    if (isDone) return;
    isDone = true;
    state[`do_send${kind}_${isSecond ? "gvlq2" : "gvlq"}`] = step;
    quietly(onDone);
  };
  const succeed = () => finish({ isSuccess: true });
  const fail = (errorMsg: unknown) => finish({ isSuccess: false, errorMsg });

  if (channels.hasNativeLogger) {
    channels.togvlqflag = name;
    succeed();
  } else if (typeof channel?.toGVLQ2 === "function" && channel.isAvailable) {
    channels.togvlqflag = name;
    setTimeout(fail, silenceTimeoutMs, "timeout");
    attempt(
      () => channel.toGVLQ2(cleanLog(data), succeed, fail, channelTimeoutMs),
      (error) => {
        onException?.(error);
        fail(asRecord(error).message);
      },
    );
  } else {
    finish({ isSuccess: false });
  }
}
