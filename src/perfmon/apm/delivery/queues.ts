import { caught, debug, warn } from "../core/log";
import type { ApmRecord, RecordType } from "../core/records";
import type { Module } from "../core/sampling";
import type { Sdk } from "../core/sdk";
import type { RecordFilter } from "./filters";
import { batchHeader, logLine, packLines } from "./lines";

const maxQueued = 101;
const maxGeneralBatchLength = 2048;
const maxErrorBatchLength = 10_240;

const moduleOf = (type: RecordType): Module => (type === "perf_fcp" || type === "perf_fid" ? "perf" : type);

/** Holds records until they are packed. Errors, whose stacks are long, have a queue and batches of their own. */
export function createQueues(sdk: Sdk, passesFilters: RecordFilter) {
  const general: ApmRecord[] = [];
  const errors: ApmRecord[] = [];

  function add(record: ApmRecord) {
    if (sdk.identity.pid === "-") return warn("appKey缺失");
    sdk.bus.emit("report", record);
    const { common, log } = record;
    if (common.t === "api" && String(log.url).includes(sdk.dsn)) return;
    if (general.length + errors.length >= maxQueued) return debug("队列已满，数据被抛弃");

    const twin = common.t === "error" && !!log.stack && errors.find((other) => other.log.stack === log.stack);
    if (twin) twin.common.times++;
    else (common.t === "error" ? errors : general).push(record);
    debug("collect", record);
  }

  /** Nothing for a record that is filtered out or not sampled. */
  function toLine(record: ApmRecord) {
    const module = moduleOf(record.common.t);
    if (!passesFilters(record)) debug("数据被过滤", record);
    else if (sdk.sampling.state(module) === "N") debug("数据未被采样，已抛弃", record);
    else {
      record.common.sampling = sdk.sampling.rate(module);
      return logLine(record);
    }
    return undefined;
  }

  function pack(queue: ApmRecord[], maxLength: number) {
    // A record that can't be written is lost alone.
    const lines = queue.splice(0).map((record) => caught(() => toLine(record)) ?? "");
    return lines.length ? packLines(batchHeader(sdk), lines.filter(Boolean), maxLength) : [];
  }

  return {
    add,
    /** Empties the queues. */
    takeBatches: () => [...pack(general, maxGeneralBatchLength), ...pack(errors, maxErrorBatchLength)],
  };
}
