import { guarded } from "../../shared/guarded";
import type { Module } from "./module-record";
import { LOADING } from "./status";

/** Tells those who wait for a module that it has arrived or failed. */
export function flush(this: Module) {
  const { waits } = this;
  this.waits = {};
  for (const id in waits) {
    const request = waits[id]!;
    const { awaited, callback } = request;
    if (!awaited[0] || awaited.some(({ status }) => status === LOADING)) continue;
    request.awaited = [];
    guarded(callback, request);
  }
}
