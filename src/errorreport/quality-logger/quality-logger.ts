/*
 * Builds a logger whose `log`, `error` and `warn` each send a record through their own reporter
 * and print it to the console. The setters keep their settings in the closure and call
 * `createReporters`, which replaces all three reporters, since a reporter gets its address and
 * sampling when it is constructed. `Faultline2` must be on the page and an app name set before a
 * record can be sent; until then a call warns and still prints.
 */
import type { ErrorSink, QualityLogger } from "../../platform/contracts/reporting";
import { attempt } from "../../shared/guarded";
import { finiteJson } from "../../shared/reporting/finite-json";
import { qualityLogHost, qualityLogTestHost } from "../../shared/settings/error-reporting";
import { asRecord } from "../../shared/values/objects";
import { CATEGORY } from "./category";
import { describeFailedCall, describeMessage } from "./display-text";

declare global {
  interface Window {
    /** The open platform's page object, inside the seller workbench. */
    SellvikOpen?: { mobile?: { information?(onResponse: (response: unknown) => void): void } };
  }
}

const levels = ["log", "error", "warn"] as const;
type Level = (typeof levels)[number];

const defaultSampling = 100;
const notInitialised = "Logger instance not init, please init the appName or use setAppName";

/** The error reporter's class, or a warning. The array in which early records wait makes no reporters. */
function reporterClass() {
  const reporter = window.Faultline2;
  // The page holds an instance, not the class, so its `constructor` serves to make further
  // reporters.
  if (reporter && !Array.isArray(reporter)) return reporter.constructor as new (config: object) => ErrorSink;
  console.warn("Faultline2 lib not be loaded, please make sure include following script in page head");
  return undefined;
}

/** Three log levels for a page application, each with an error reporter of its own. */
export function createQualityLogger() {
  let appName = "";
  let appTypeVersion = "";
  const config = { sampling: defaultSampling, p_sampling: defaultSampling };
  const reporters = new Map<Level, ErrorSink>();

  function createReporters() {
    const Reporter = reporterClass();
    if (!Reporter) return;
    if (!appName) return console.warn(notInitialised);
    const host = location.hostname.includes(".daily.") ? qualityLogTestHost : qualityLogHost;
    // Each level has its own address: the app `shop` logs errors under `/shop/error`. The spread
    // copies `config` as it stands now, so a later change reaches no reporter until this runs
    // again.
    for (const level of levels)
      reporters.set(level, new Reporter({ url: `//${host}/${appName}/${level}`, ...config }));
  }

  function send(level: Level, subType: string, extraData: object, msg: string) {
    if (!reporterClass()) return;
    const reporter = reporters.get(level);
    if (!reporter) return console.warn(notInitialised);
    // "Veriosn" is how the log spells it.
    const entry = { subType, extraData, msg, appTypeVeriosn: appTypeVersion || undefined };
    // If the entry yields no JSON, it is tried once more with `extraData` emptied, so that the
    // message and sub-type aren't lost with it.
    reporter.push({ msg: finiteJson(entry) ?? finiteJson({ ...entry, extraData: {} }) });
  }

  const writer = (level: Level) => (message: unknown, subType?: string, extraData?: object) => {
    if (!message) return;
    // With the app `shop` and the sub-type `api` this is `[shop] (api) `; with neither it is
    // empty.
    const prefix = (appName && `[${appName}] `) + (subType ? `(${subType}) ` : "");
    const text = attempt(() => describeMessage(message)) || "";
    send(level, subType || CATEGORY.UNKNOWN_TYPE, extraData || {}, prefix + text);
    // For a failed call the console gets the details in place of the message, while the record
    // sent above keeps the message. This runs even if `send` found no reporter.
    console[level](prefix + ((level === "error" && describeFailedCall(subType, extraData)) || text));
  };

  function askWorkbench() {
    window.SellvikOpen?.mobile?.information?.((response) => {
      // The answer may come after `init` is over; the setter then makes the reporters anew.
      if (response) logger.setAppTypeVersion(`sellvik_${asRecord(response).clientVersion}`);
    });
  }

  const logger: QualityLogger = {
    CATEGORY,
    log: writer("log"),
    error: writer("error"),
    warn: writer("warn"),
    init(options) {
      if (!options || typeof options !== "object")
        return logger.error("XQtyTracker options has wrong format");
      const name = options.appname || options.appName;
      if (!name) return logger.error('XQtyTracker options must contain "appname" field');
      // Stops before any option is stored, so an `init` without the reporter leaves the earlier
      // name and rates in force.
      if (!reporterClass()) return;
      appName = name;
      if (typeof options.sampling === "number") config.sampling = options.sampling;
      if (typeof options.p_sampling === "number") config.p_sampling = options.p_sampling;
      appTypeVersion = options.appTypeVersion || "";
      // A version given by the caller spares the question to the workbench.
      if (!appTypeVersion) attempt(askWorkbench);
      createReporters();
    },
    getAppName: () => appName,
    setAppName(name) {
      if (!name) return;
      appName = name;
      createReporters();
    },
    getSampling: () => config.sampling,
    setSampling(sampling) {
      // The type is tested, not the truth of the value, so a sampling of 0 is accepted.
      if (typeof sampling !== "number") return;
      config.sampling = sampling;
      createReporters();
    },
    setAppTypeVersion(version) {
      if (!version) return;
      appTypeVersion = version;
      createReporters();
    },
  };
  return logger;
}
