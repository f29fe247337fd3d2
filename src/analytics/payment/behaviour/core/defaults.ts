import { paymentDomain, spmRecordHost, testSpmRecordHost } from "../../../../shared/settings/payment";
import { secureScheme, topLevelDomain } from "../../../../shared/settings/url-parts";
import { barePageUrl } from "../../page-url";
import type { Build } from "../builds";
import { onScroll } from "../capture/exposures";
import type { Identity, Settings, State } from "../types";
import { pageParam } from "./page-params";

export const defaultSettings = (build: Build): Settings => ({
  _v: build.version,
  autoLogPv: true,
  eventType: "click",
  autoExpo: false,
  expoOnce: false,
  expoType: onScroll,
  expoSection: [-0.3, 0.3],
  bizType: "H5behavior",
  bizScenario: pageParam("bizScenario"),
  state: "",
  name: "",
  logLevel: "2",
  mdata: {},
  sysInfo: {},
  spmAPos: "",
  spmBPos: "",
  paramPrefix: "",
  platformType: "",
  debug: false,
  server: `${collectorOrigin()}/spmRecord.json`,
  url: barePageUrl(),
  refUrl: document.referrer || "-",
  sessionIdKey: "voduPathlo-session-key",
  clientIdKey: "voduPathlo-client-key",
  seedIdCfg: {
    pageSeedId: "pageMonitor",
    clkSeedId: "clicked",
    calcSeedId: "calc",
    expoSeedId: "exposure",
    syslogSeedId: "syslog",
    ...build.moreSeedIds,
  },
  _wap_intervalEx: 400,
  _wap_interval: 300,
});

/** Pages whose URL names neither domain, such as those in development, report to the test collector. */
export const collectorOrigin = (url = location.href, ownDomain = paymentDomain) =>
  [topLevelDomain, ownDomain].some((domain) => url.includes(domain))
    ? `${secureScheme}//${spmRecordHost}`
    : `http://${testSpmRecordHost}`;

export const initialState = (): State & Identity => ({
  ready: false,
  started: false,
  pluginReady: false,
  apiCashList: [],
  _plugins: [],
  _pluginLoadCnt: 0,
  _beforeHooks: { logPv: [], click: [], expo: [], set: [], send: [] },
  _afterHooks: { start: [], logPv: [], click: [], expo: [] },
  timeMap: Object.create(null),
  expoObj: Object.create(null),
  lastClkSpm: "",
  srcSpm: "",
  referSPM: "",
});
