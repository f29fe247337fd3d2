import { maxMessageLength, sendLog } from "../log-beacon";

export const logCodes = { general: 1, imageFailed: 11, passCookie: 14, nativeReport: 15, httpWith443: 16 };

export function log(message: unknown, code = logCodes.general, c1?: string, c2?: string, c3?: string) {
  const msg = `${String(message).slice(0, maxMessageLength)};`;
  sendLog("wardeloPunish", code, msg, c1 ? { c1, c2, c3 } : undefined);
}
