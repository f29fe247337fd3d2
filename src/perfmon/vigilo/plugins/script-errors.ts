/*
 * Listens for uncaught errors and promise rejections and brings both into one JSERR record through
 * `reportError`. Error events are filtered first: failed resource loads are dropped, and
 * cross-origin errors pass only if the option allows it. Rejections skip those filters and add
 * their event type. The reporter is stored before the listeners are added, since every handler
 * ends in a call to it.
 */
import release from "release:vigilo-jserror";
import {
  isResourceFailure,
  rejectionMessage,
  stackFrames,
  watchRejections,
} from "../../../shared/reporting/error-events";
import { cutText } from "../../../shared/reporting/finite-json";
import { JSERR, type LogRecord } from "../../monitoring/log-record";
import { MonitorPlugin, type PluginEntry } from "../plugin-contract";
import { registerPlugin } from "../plugin-registry";
import type { VigiloReporter } from "../reporter";

/** Reports script errors and rejected promises that no code of the page caught. */
class VigiloJserrorPlugin extends MonitorPlugin {
  static pluginId = "VigiloJSErrorPlugin";
  pluginVer = release;
  declare ignoreScriptError: boolean;

  constructor(options: PluginEntry) {
    super(options);
    // Only an explicit `false` lets cross-origin errors through; an option that is left out gives
    // true.
    this.ignoreScriptError = options.ignoreScriptError !== false;
  }

  init(reporter: VigiloReporter) {
    this.reporter = reporter;
    if (typeof self === "undefined") {
      reporter.print("global this is null ignore jserror plugin");
      return;
    }
    self.addEventListener("error", (event) => this.onError(event));
    watchRejections((event) => this.onRejection(event));
  }

  private onError(event: ErrorEvent) {
    if (isResourceFailure(event)) return;
    const { message = "", filename, lineno, colno, error } = event;
    // All that browsers reveal of an error in a cross-origin script.
    const isCrossOrigin = message.toLowerCase() === "script error.";
    // An event may carry a message but no error object. The empty object stands in for it, because
    // `reportError` drops null and undefined.
    if (!isCrossOrigin) this.reportError(message, filename, lineno, colno, error ?? {});
    else if (!this.ignoreScriptError) this.reportError("Script error", filename, lineno, colno, {});
  }

  private onRejection(event: PromiseRejectionEvent) {
    const { type, reason } = event;
    // A promise rejected without a reason would be dropped by `reportError` too, so the event's
    // type takes its place.
    this.reportError(rejectionMessage(event), undefined, undefined, undefined, reason ?? type, {
      evtType: type,
    });
  }

  reportError(
    message: unknown,
    file?: string,
    line?: number,
    column?: number,
    error?: unknown,
    extra?: LogRecord,
  ) {
    if (error === null || error === undefined) return;
    // `extra` is spread after the error's own fields and can replace them, but category, sample
    // rate and plugin version come last and can't be overridden.
    this.reporter.report({
      w_msg: cutText(message),
      w_file: file,
      w_col: column,
      w_line: line,
      stack: stackFrames(error),
      error,
      ...extra,
      category: JSERR,
      sampleRate: this.sampleRate,
      pluginVer: this.pluginVer,
    });
  }
}

registerPlugin("jserror", VigiloJserrorPlugin);
