/*
 * Checks once, some time after the page is shown, whether its root displays anything. `init`
 * either hands the check to the group's browser or sets a timer that leads to `checkBlank`. A
 * blank verdict sends the blank record first, then the page's markup, then its resource timings.
 * The page's callback comes last and hears of either verdict.
 */
import release from "release:vigilo-blank";
import { attempt } from "../../../shared/guarded";
import { BKPG, type LogRecord, MAINDOC } from "../../monitoring/log-record";
import { MonitorPlugin, type PluginEntry } from "../plugin-contract";
import { registerPlugin } from "../plugin-registry";
import type { VigiloReporter } from "../reporter";
import { type BlankRules, blankTypes, judgeBlankness } from "./blank-check";
import { whenPageShown } from "./page-shown";
import { dumpResourceTimings } from "./resource-dump";

interface BlankOptions extends PluginEntry, BlankRules {
  /** Milliseconds from the page's load to the check. */
  startCheckingTime?: number;
  ignorePageUrls?(location: Location): boolean;
  /** What is checked instead of the body. */
  rootNode?: HTMLElement;
  /**
   * A function is called at the time of the check, so it can return an element that didn't exist
   * when the plugin started.
   */
  rootDom?: HTMLElement | (() => HTMLElement | null | undefined);
  /** Gets the blank record, or `{ w_fp: -1 }`. */
  callback?(result: LogRecord): void;
}

const defaultCheckDelayMs = 5000;

/** Reports a page that shows nothing a few seconds after it has loaded, with its markup and its resources. */
class VigiloBlankPlugin extends MonitorPlugin {
  static pluginId = "VigiloBlankPlugin";
  pluginVer = release;
  declare options: BlankOptions;

  constructor(options: BlankOptions) {
    super(options);
    // A copy, so the page's object keeps its own values. A delay of 0 is kept, since `??` replaces
    // just `null` and `undefined`.
    this.options = { ...options, startCheckingTime: options.startCheckingTime ?? defaultCheckDelayMs };
  }

  init(reporter: VigiloReporter) {
    this.reporter = reporter;
    const { ignorePageUrls, startCheckingTime, sampleRate } = this.options;
    const isIgnored = attempt(
      () => ignorePageUrls?.(location),
      (error) => reporter.print(error),
    );
    if (isIgnored) reporter.print("current url is in ignore list, skip blank check");
    else if (reporter._sdkEnv.iOSNBCheck) {
      // In this branch no timer is set here, so `callback` isn't called by this plugin.
      const { _frmId: frmId, rel: w_rel, uid } = reporter;
      window.browzoapi?.invoke?.("webMonitor.setConfig", {
        startCheckingTime,
        frmId,
        sampleRate,
        w_rel,
        uid,
      });
      reporter.print("blank check will be performed by client");
    } else whenPageShown(reporter, () => this.onloadHandler());
  }

  onloadHandler() {
    const onError = (error: unknown) => this.reporter.print("bkpg checking oops: ", error);
    // `attempt` has to be inside the timer: around `setTimeout` it would have returned before the
    // check runs.
    setTimeout(() => attempt(() => this.checkBlank(), onError), this.options.startCheckingTime);
  }

  checkBlank() {
    const { reporter, options } = this;
    const { rootNode, rootDom, callback } = options;
    // `rootNode` goes first, then `rootDom`, then the body. A function that returns nothing isn't
    // replaced by the body; the verdict is then `noRoot`, 103.
    const root = rootNode || (typeof rootDom === "function" ? rootDom() : rootDom || document.body);
    const { type, totalElements, deepestLayer, domDSL } = judgeBlankness(root, options);
    reporter
      .print("元素数: ", totalElements)
      .print("遍历的最大层级: ", deepestLayer)
      .print("domDSL: ", domDSL);

    const result: LogRecord = { w_fp: type };
    if (type !== blankTypes.notBlank) {
      reporter.print(`检测到白屏，白屏类型：${type}`);
      // Three nested plain `div` elements without text give a depth of 3, a count of 3 and type
      // 101. For type 105 the elements weren't walked, so the list is empty and both numbers are
      // 0.
      Object.assign(result, {
        w_dsl: JSON.stringify(domDSL),
        w_depth: deepestLayer,
        w_domcnt: totalElements,
      });
      this.sendData(result);
      const markup = JSON.stringify(document.documentElement.innerHTML);
      // The markup can be far too long for a URL, so `_forcePost` has it sent as a request body.
      reporter.report({ category: MAINDOC, sampleRate: 1, bl1: markup, _forcePost: true });
      dumpResourceTimings(reporter);
    }
    attempt(
      () => callback?.(result),
      (error) => reporter.print("blank callback error", error),
    );
  }

  sendData(record: LogRecord) {
    const { sampleRate, pluginVer } = this;
    // Adds its fields to the record it was given, so the callback later sees them too.
    this.reporter.report(Object.assign(record, { category: BKPG, sampleRate, pluginVer }));
  }
}

registerPlugin("blank", VigiloBlankPlugin);
