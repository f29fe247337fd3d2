/*
 * Turns each failed load that `watchResourceFailures` hands over into one RESERR record and passes
 * it to the reporter. The URL, the resource type and a path near the element are read at the
 * moment of failure, so the record describes the element as it was then. Registering the class
 * under "resource" happens as a side effect of importing the module.
 */
import release from "release:vigilo-resource";
import { nearPath } from "../../../shared/reporting/element-paths";
import { watchResourceFailures } from "../../../shared/reporting/error-events";
import { RESERR } from "../../monitoring/log-record";
import { type ResourceElement, resourceType, resourceUrl } from "../../monitoring/resource-types";
import { MonitorPlugin } from "../plugin-contract";
import { registerPlugin } from "../plugin-registry";
import type { VigiloReporter } from "../reporter";

/** Reports images, style sheets, scripts and videos that can't be loaded. */
class VigiloResourcePlugin extends MonitorPlugin {
  static pluginId = "VigiloResourcePlugin";
  pluginVer = release;

  init(reporter: VigiloReporter) {
    this.listenResourceError();
    this.reporter = reporter;
  }

  listenResourceError() {
    watchResourceFailures((element) => this.reportFailure(element));
  }

  /**
   * `w_err` carries the numeric media error code for a VIDEO element only, and stays undefined
   * when that element has no error set.
   */
  private reportFailure(element: ResourceElement & { error?: MediaError }) {
    const url = reportedUrl(element);
    this.reporter.report({
      msg: `${url} 加载失败`,
      w_res: url,
      w_type: this.tagNameToType(element),
      w_err: element.tagName === "VIDEO" ? element.error?.code : undefined,
      w_xpath: nearPath(element),
      category: RESERR,
      sampleRate: this.sampleRate,
      pluginVer: this.pluginVer,
    });
  }

  tagNameToType(element: ResourceElement) {
    return resourceType(element);
  }
}

/** An empty `src` resolves to the page's own URL. */
function reportedUrl(element: ResourceElement) {
  const url = resourceUrl(element);
  // Fragments are dropped on both sides because they don't change which document is loaded: on a
  // page at `/list#top`, a resource URL of `/list` still counts as "empty src".
  return !url || withoutFragment(url) === withoutFragment(location.href) ? "empty src" : url;
}

const withoutFragment = (url: string) => url.split("#")[0];

registerPlugin("resource", VigiloResourcePlugin);
