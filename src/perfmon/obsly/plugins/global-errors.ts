import { watchDeparture } from "../../../shared/departure";
import { attempt } from "../../../shared/guarded";
import { nearPath } from "../../../shared/reporting/element-paths";
import {
  isResourceFailure,
  rejectionMessage,
  stackFrames,
  watchRejections,
} from "../../../shared/reporting/error-events";
import { cutText } from "../../../shared/reporting/finite-json";
import { JSERR, RESERR } from "../../monitoring/log-record";
import { resourceType, resourceUrl } from "../../monitoring/resource-types";
import type { ObslyReporter } from "../reporter";

/** A filter gets the event that is being handled, and returns whether to report it. */
interface ErrorOptions {
  /** On unless it is `false`. */
  jsErr?: boolean;
  jsErrSampleRate?: number | string;
  jsErrFilter?(event: Event | undefined): unknown;
  resErr?: boolean;
  resErrSampleRate?: number | string;
  resErrFilter?(event: Event): unknown;
}

type ErrorDetails = Parameters<OnErrorEventHandlerNonNull>;

/** Those of the latest installation count for all reporters of the page. */
let pageOptions: ErrorOptions = {};

/** Reports uncaught errors, rejected promises and, if asked to, resources that can't be loaded. */
export function obslyglobalerrorPlugin(reporter: ObslyReporter, options?: ErrorOptions) {
  const { env, logger } = reporter;
  if (env !== "browser") {
    logger.warn("全局错误监控插件不支持非浏览器环境");
    return;
  }
  pageOptions = options ?? {};
  if (pageOptions.jsErr === false) logger.log("js异常监控已关闭");
  else {
    logger.log("obslyglobalerrorPlugin已开启");
    watchScriptErrors(reporter);
  }
  if (!pageOptions.resErr) {
    logger.log("资源加载异常监控已关闭");
    return;
  }
  const departure = watchDeparture();
  const listener = (event: ErrorEvent) => {
    // WebKit cancels what is loading when the page is left.
    if (!departure.isUnderWay()) attempt(() => reportResource(reporter, event));
  };
  window.addEventListener("error", listener, true);
}
obslyglobalerrorPlugin.pluginId = "gerror";

function watchScriptErrors(reporter: ObslyReporter) {
  const pageHandler = window.onerror;
  const handle = (event: Event | undefined, details: ErrorDetails) => {
    // A page's handler returns true to keep the error off the console.
    const isHandled: unknown = attempt(() => pageHandler?.apply(window, details));
    attempt(() => reportScriptError(reporter, event, details));
    return isHandled;
  };
  window.onerror = (...details) => handle(window.event, details);
  watchRejections((event) => {
    const message = attempt(() => String(rejectionMessage(event))) ?? event.type;
    handle(event, [message, undefined, undefined, undefined, event.reason || event.type]);
  });
}

function reportScriptError(reporter: ObslyReporter, event: Event | undefined, details: ErrorDetails) {
  const [message, file = "", line = "", column = "", error] = details;
  const { jsErrFilter, jsErrSampleRate } = pageOptions;
  const isCrossOrigin = /^script error\.?$/i.test(String(message));
  if (isCrossOrigin && reporter.ignoreScriptError !== false) {
    reporter.logger.log("配置了ignoreScriptError，本次异常将不上报");
  } else if (typeof jsErrFilter === "function" && !jsErrFilter(event)) {
    reporter.logger.log("jserrFilter 返回false，本次日志将不上报, event: ", event);
  } else if (error !== undefined && error !== null) {
    reporter.report({
      w_msg: isCrossOrigin ? "Script error" : cutText(message),
      w_file: file,
      w_line: line,
      w_col: column,
      stack: stackFrames(error),
      category: JSERR,
      sampleRate: jsErrSampleRate,
    });
  }
}

function reportResource(reporter: ObslyReporter, event: ErrorEvent) {
  const { resErrFilter, resErrSampleRate } = pageOptions;
  if (!isResourceFailure(event)) reporter.logger.log("非资源获取问题，跳出处理, event: ", event);
  else if (typeof resErrFilter === "function" && !resErrFilter(event)) {
    reporter.logger.log("reserrFilter 返回false，本次日志将不上报, event: ", event);
  } else {
    const url = resourceUrl(event.target);
    reporter.report({
      category: RESERR,
      sampleRate: resErrSampleRate,
      msg: `${url} 加载失败`,
      w_res: url,
      w_type: resourceType(event.target),
      w_xpath: nearPath(event.target),
    });
  }
}
