import { landingPagesMonitoringPrefix } from "../../../shared/settings/monitoring";
import { obslyReporter } from "../factory";
import { obslyinterfacePlugin } from "../plugins/api-calls";
import { obslyglobalerrorPlugin } from "../plugins/global-errors";
import { obslyperformancePlugin } from "../plugins/page-timing";
import { obslyflowPlugin } from "../plugins/page-views";
import { createErrorFilter } from "./error-filter";

export interface LandingOptions {
  /** The page's id, below that of the landing pages. */
  bid?: string;
  /** Counts where there is no `bid`. */
  biz?: string;
  /** "" or "production". Anything else, and none, is a test environment, where every record is sent. */
  env?: string;
  /** The share of records that is sent in production. */
  rate?: number;
  cluster?: string;
  /** Errors whose message contains one of these are not reported. */
  ignores?: string[];
}

const defaultRate = 0.1;
/** Failed resources are sampled this many times more thinly. */
const resourceRateDivisor = 100;

export function installLandingReporter({
  bid,
  biz,
  env,
  rate = defaultRate,
  cluster,
  ignores,
}: LandingOptions) {
  const isProduction = env === "" || env === "production";
  const sampleRate = isProduction ? rate : 1;
  const idParts = [
    landingPagesMonitoringPrefix,
    !isProduction && env,
    String(bid || biz || "").replace(/-/g, "_"),
  ];
  const errorOptions = {
    jsErr: true,
    jsErrFilter: createErrorFilter(ignores),
    jsErrSampleRate: sampleRate,
    resErr: true,
    resErrSampleRate: sampleRate / resourceRateDivisor,
  };
  return obslyReporter({
    bid: idParts.filter(Boolean).join("_"),
    cluster,
    blockCoinveraMiniAppWebview: true,
    plugins: [
      [obslyglobalerrorPlugin, errorOptions],
      [obslyperformancePlugin, { sampleRate }],
      [obslyinterfacePlugin, { sampleRate }],
      [obslyflowPlugin, { enable: false }],
    ],
  }).install();
}
