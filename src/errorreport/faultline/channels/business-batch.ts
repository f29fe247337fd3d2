import { encodeText } from "../../../shared/values/text-encoding";
import type { Feature } from "../build";
import { isInContainer } from "../container/bridge";
import { device, network } from "../container/device-info";
import { wholeNow } from "../core/clock";
import { quietly } from "../core/debug";
import { type LogRecord, withoutEmpty } from "../core/log-record";
import { post, stringify } from "../core/senders";
import { isUnloading, onUnload } from "../core/unload";
import { uiContourMap } from "../fields/contour-map";
import type { Reporter } from "../reporter/reporter";

const path = "/faultline.business.datax";
const flushDelayMs = 5000;
const maxBatchSize = 31;
/** Of a batch's records together, as query strings. */
const maxBodyLength = 56_000;

const queue: LogRecord[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;
/** Of the reporter that queued last. */
let config: LogRecord;

/** Analysis records leave in batches, which carry the fields of the page only once. */
export const businessBatch: Feature = () => {
  onUnload(flush);
  if (isInContainer()) document.addEventListener("BZQ.Event.APP.Background", flush);
  return (reporter) => {
    reporter.seqLog ||= seqLog;
  };
};

function seqLog(this: Reporter, record: LogRecord | string) {
  config = this._config;
  const own = typeof record === "string" ? { msg: record } : record;
  queue.push({ ...own, logSeq: wholeNow(), pid: config.pid, origin_url: location.href });
  if (isUnloading() || queue.length >= maxBatchSize) flush();
  else restartTimer();
}

function restartTimer() {
  clearTimeout(timer);
  if (queue.length) timer = setTimeout(flush, flushDelayMs);
}

function flush() {
  const queries = takeBatch();
  restartTimer();
  if (!queries.length) return;
  const body = encodeText(queries.join(";"));
  post(`${commonPart()}&cmap=${uiContourMap()}&batchSize=${queries.length}&body=${body}`, path);
}

/** The oldest records that fit into a batch, as query strings. */
function takeBatch() {
  const queries: string[] = [];
  let bodyLength = 0;
  while (queue.length && queries.length < maxBatchSize) {
    const record: LogRecord = { ...queue[0], batchNum: queries.length + 1 };
    if (record.origin_url === location.href) delete record.origin_url;
    if (record.pid === config.pid) delete record.pid;
    const query = quietly(() => stringify(record));
    // A record that fits into no batch, or can't be written, is dropped: it would block all behind it.
    if (query && query.length <= maxBodyLength) {
      bodyLength += query.length;
      if (bodyLength > maxBodyLength) break;
      queries.push(query);
    }
    queue.shift();
  }
  return queries;
}

function commonPart() {
  config.network = network();
  config.deviceModel = device.platform;
  const {
    uniqId,
    timeOrigin,
    _version_,
    origin_url: _,
    pid,
    collection_url,
    ...others
  } = withoutEmpty(config);
  const own = stringify({ uniqId, timeOrigin, _version_, origin_url: location.href, pid, collection_url });
  // Clean already: as one value of the record, its fields would count as a URL's.
  return `${own}&env=${encodeText(stringify(others))}`;
}
