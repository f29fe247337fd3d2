import { whenOpened } from "../../shared/async/page-ready";
import { watchConnection } from "../../shared/reporting/connection";
import type { UnknownRecord } from "../../shared/values/objects";
import { type CloudControl, fetchCloudControl, readThresholds } from "./core/cloud-control";
import type { Config } from "./core/config";
import { createBus, watchLifecycle } from "./core/events";
import { createIdentity } from "./core/identity";
import { caught, debug, setLogLevel } from "./core/log";
import { createRecord } from "./core/records";
import { Sampling } from "./core/sampling";
import type { Sdk } from "./core/sdk";
import { createBridgeSink, isBridgePresent } from "./delivery/bridge";
import { createBroker } from "./delivery/broker";
import { readFilters } from "./delivery/filters";
import { Transport } from "./delivery/transport";
import { watchApiCalls } from "./producers/api-calls";
import { scheduleBlankCheck } from "./producers/blank-screen";
import { watchErrors } from "./producers/errors";
import { watchFirstInput } from "./producers/first-input";
import { watchPageTiming } from "./producers/page-timing";

/** Joins the SDK's parts: producers hand records to the broker or, inside an app's container, to its bridge. */
export function start(config: Config, options: UnknownRecord): Sdk {
  setLogLevel(config.logLevel);
  const isBridgeMode = config.enableJSBridge && isBridgePresent();
  if (!isBridgeMode) debug("STLQ_JSBridge不存在");

  const sdk: Sdk = {
    config,
    dsn: config.dsn,
    identity: createIdentity(isBridgeMode ? undefined : config.pid),
    bus: createBus(),
    sampling: new Sampling(),
    collect: (type, payload, auto = "Y") => sink(createRecord(type, payload, auto, sdk.identity.pv_id)),
  };
  const transport = new Transport(sdk);
  let cloudControl: CloudControl | undefined;
  // Before the broker's listener: the sampling decision is what its first flush goes by.
  sdk.bus.on("send_after_ready", () => sdk.sampling.decide(sdk, cloudControl));
  const sink = isBridgeMode ? createBridgeSink(config) : createBroker(sdk, transport, readFilters(options));
  startProducers(sdk);

  const becomeReady = () => {
    sdk.bus.emit("send_on_ready");
    sdk.bus.emit("send_after_ready");
  };
  if (config.enableRemoteConfig && !isBridgeMode) {
    fetchCloudControl(sdk, transport, (settings) => {
      cloudControl = settings;
      if (settings) Object.assign(config.blankConfig, readThresholds(settings));
      debug(settings ? "云控模块初始化正常" : "云控模块异常");
      becomeReady();
    });
  } else becomeReady();
  sdk.bus.emit("sdk_on_init");
  return sdk;
}

function startProducers(sdk: Sdk) {
  const { config, bus } = sdk;
  if (config.enablePerformance) caught(() => watchPageTiming(sdk));
  if (config.enableCatchJSError) watchErrors(sdk);
  watchApiCalls(sdk);
  watchLifecycle(bus);
  bus.on("after_sampling", ({ api, error, perf, blank }) =>
    whenOpened(() =>
      sdk.collect("pv", { enable_api: api, enable_error: error, enable_perf: perf, enable_blank: blank }),
    ),
  );
  if (config.enableBlankScreen) scheduleBlankCheck(sdk);
  if (config.enableNetWorkType) {
    let connectionType = "";
    watchConnection(({ effectiveType, type }) => {
      connectionType = effectiveType || type || "";
    });
    bus.on("report", ({ common }) => {
      common.ct = connectionType;
    });
  }
  if (config.enableFID) watchFirstInput(sdk);
}
