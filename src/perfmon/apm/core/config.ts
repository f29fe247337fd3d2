import { apmCollectorHost } from "../../../shared/settings/apm";
import { secureScheme } from "../../../shared/settings/url-parts";
import { asRecord, isPlainObject } from "../../../shared/values/objects";

/** Returns the text to send, and further arguments that the collector needs to read it. */
type Encrypt = (text: string) => [text?: string, args?: unknown];
type Decrypt = (text: string) => [plain: string, ...rest: unknown[]];

export type Config = ReturnType<typeof defaultConfig> & {
  /** In bridge mode, the package names of the apps in which the page may report. */
  pkgList?: string | string[];
  // For the header of every batch
  puid?: string;
  tag?: string;
  release?: string;
  environment?: string;
};

/** A page scores below `Y` when it is blank, and below `X` when that is worth a screenshot. */
export const defaultThresholds = { X: 1.5, Y: 6 };

const data2Encrypt: Encrypt = (text) => [text];
const data2Decrypt: Decrypt = (text) => [text];

export const defaultConfig = () => ({
  /** The site's application key. */
  pid: "-",
  dsn: `${secureScheme}//${apmCollectorHost}`,
  /** 0, or 3 for debugging. */
  logLevel: 0,
  hookXHR: true,
  hookFetch: true,
  enableCatchJSError: true,
  enablePerformance: true,
  enableFID: true,
  enableNetWorkType: true,
  enableBlankScreen: true,
  enableRemoteConfig: true,
  enableJSBridge: true,
  /** The response header that holds a call's trace id. */
  traceKey: "traceId",
  xhrConfig: { enableReqBody: true },
  fetchConfig: { enableReqBody: true },
  blankConfig: { blank_target: "body", blank_timeout: 6000, screenshot: true, ...defaultThresholds },
  /** Counts without cloud control. Rates are in percent. */
  sampleConfig: {
    enable: true,
    sampleRate: 100,
    rules: {
      api: { enable: true, sampleRate: 30 },
      error: { enable: true, sampleRate: 100 },
      perf: { enable: true, sampleRate: 10 },
    },
  },
  enableCrypt: false,
  enableScreenCrypt: false,
  data2Encrypt,
  data2Decrypt,
});

/** Nested settings merge key by key, and are never replaced. */
export function mergeConfig(config: object, update: unknown) {
  if (!isPlainObject(update)) return;
  const target = asRecord(config);
  for (const [key, value] of Object.entries(update)) {
    if (value === undefined || key === "__proto__") continue;
    const present = target[key];
    if (isPlainObject(present)) mergeConfig(present, value);
    else target[key] = isPlainObject(value) ? { ...value } : value;
  }
}
