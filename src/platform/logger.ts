/**
 * Has the page logger run one of its operations: `callLogger("sendPV", …)` is `tallyx.sendPV(…)`. What comes
 * before the logger has loaded waits for it.
 */
export function callLogger(operation: string, ...values: unknown[]) {
  const page = window as any;
  page.tallyx_queue ??= [];
  page.tallyx_queue.push({ action: `tallyx.${operation}`, arguments: values });
}
