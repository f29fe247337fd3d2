// What the framework has given the adapter. There is one of it for each script context.
import { asRecord, asString, type UnknownRecord } from "../../../shared/values/objects";
import { parseOrLog } from "./debug-log";

interface Message {
  type: "behavior";
  subType: string;
  commonData?: UnknownRecord;
  extData?: unknown;
}

type Send = (message: Message, onResponse?: (response: unknown) => void) => void;

export interface FrameworkOptions {
  callHandleLoggingAction?: Send;
  bridgeSend?: Send;
  startupParams?: object;
}

let options: FrameworkOptions = {};

export function setOptions(given: unknown) {
  options = asRecord(given);
}

export const send: Send = (...args) => (options.callHandleLoggingAction ?? options.bridgeSend)?.(...args);

export const startupParams = () => asRecord(options.startupParams);

/** The position of the link that started the mini-program. */
export const startSpm = () => asString(startupParams().spm);

/** Whether the mini-program's pages set their positions themselves. */
export function hasCustomSpm() {
  const { launchParams } = startupParams();
  const params = typeof launchParams === "string" ? parseOrLog("launchParams", launchParams) : launchParams;
  return asRecord(params).customSpm === "YES";
}
