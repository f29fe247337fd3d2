import type { LoggerCommands, LoggerOperations } from "./contracts/logger";

/**
 * Queues an operation of the page logger: `callLogger("sendPV", …)` is `tallyx.sendPV(…)`. It runs at once when
 * the logger has loaded, and otherwise as soon as it does.
 */
export function callLogger<Name extends keyof LoggerCommands>(name: Name, ...args: LoggerCommands[Name]) {
  window.tallyx_queue ??= [];
  window.tallyx_queue.push({ action: `tallyx.${name}`, arguments: args });
}

/** Stands on `tallyx` until the logger's own operation does, for those who call that directly. */
export const recordLater: LoggerOperations["record"] = (...args) => {
  callLogger("record", ...args);
  return undefined;
};
