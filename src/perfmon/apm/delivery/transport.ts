import { sendBeacon } from "../../../shared/network/beacon";
import { localStore } from "../../../shared/storage";
import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { encodeText } from "../../../shared/values/text-encoding";
import { caught, debug, warn } from "../core/log";
import type { Sdk } from "../core/sdk";

const requestTimeoutMs = 6000;
const maxBatchLength = 204_800;
const maxBeaconLength = 61_440;
const dayMs = 24 * 60 * 60_000;

/** For how long the collector wants no requests after it has responded with a status. */
const silenceMsByStatus: Record<number, number> = { 405: 10 * 60_000, 406: 3650 * dayMs };
const undecryptableStatus = 419;

/** What the collector needs to decrypt a body, for the end of a query. */
export const decryptionQuery = (args: unknown) =>
  args ? `&dc-args=${encodeText(JSON.stringify(args))}` : "";

/** Posts a body without the visitor's cookies. */
export const post = (url: string, body: string, options?: RequestInit) =>
  fetch(url, {
    method: "POST",
    headers: { "Content-Type": "text/plain" },
    credentials: "omit",
    body,
    ...options,
  });

/** The requests to the collector, which may ask a browser for silence. */
export class Transport {
  private silentUntil?: number;
  private hasPosted = false;
  private silenceKey: string;

  constructor(private sdk: Sdk) {
    this.silenceKey = `_stlq_apm${sdk.identity.pid}_silent`;
  }

  /** `onDone` gets the response's text, or nothing after a failure. During a silence nothing happens at all. */
  get(url: string, onDone: (response?: string) => void) {
    if (this.isSilenced()) return;
    const xhr = new XMLHttpRequest();
    xhr.timeout = requestTimeoutMs;
    xhr.onloadend = () => {
      this.heed(xhr.status);
      caught(() => onDone(xhr.status === 200 ? xhr.responseText : undefined));
    };
    xhr.open("GET", url);
    xhr.send();
  }

  sendBatch(batch: string) {
    if (this.isSilenced()) return debug("采集服务被限流,请联系供应商");
    if (batch.length > maxBatchLength) return debug("ignored, log too large");
    const { config, dsn, identity } = this.sdk;
    const isEncrypted = config.enableCrypt && typeof config.data2Encrypt === "function";
    const [body, args] = isEncrypted ? config.data2Encrypt(batch) : [batch];
    if (!body) return;
    const query = `a=${encodeText(identity.pid)}&ver=1${config.enableCrypt ? "&dc=1" : ""}${decryptionQuery(args)}`;

    // A beacon has no response, so a page's first batch is posted: that is how it learns of a silence.
    if (this.hasPosted && body.length < maxBeaconLength && sendBeacon(`${dsn}/apm_web_ping?${query}`, body))
      return;
    // The first may have to outlive the page. For a later one that is no beacon, the browser has no room.
    const keepalive = !this.hasPosted && body.length < maxBeaconLength;
    this.hasPosted = true;
    const aborter = new AbortController();
    const timer = setTimeout(() => aborter.abort(), requestTimeoutMs);
    post(`${dsn}/apm_web_logs?${query}`, body, { keepalive, signal: aborter.signal }).then(
      ({ status }) => {
        clearTimeout(timer);
        this.heed(status);
      },
      () => {},
    );
  }

  private isSilenced() {
    this.silentUntil ??= Number(asRecord(parseJson(localStore.get(this.silenceKey))).block) || 0;
    return Date.now() < this.silentUntil;
  }

  private heed(status: number) {
    if (status === undecryptableStatus) warn("服务端日志解密失败");
    const silenceMs = silenceMsByStatus[status];
    if (!silenceMs) return;
    this.silentUntil = Date.now() + silenceMs;
    localStore.set(this.silenceKey, JSON.stringify({ block: this.silentUntil }));
  }
}
