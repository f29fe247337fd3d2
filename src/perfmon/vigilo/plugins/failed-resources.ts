import { nearPath } from "../../../shared/reporting/element-paths";
import { isResourceFailure } from "../../../shared/reporting/error-events";
import { RESERR } from "../../monitoring/log-record";
import { MonitorPlugin } from "../plugin-contract";
import { registerPlugin } from "../plugin-registry";
import type { VigiloReporter } from "../reporter";

/** `href` is an object on SVG elements. */
type ResourceElement = Element & { src?: string; href?: string | SVGAnimatedString; error?: MediaError };

/** The collector's codes for `w_type`. */
const resourceTypes = { other: -1, image: 1, styleSheet: 2, script: 3, video: 11 };

/** Reports images, style sheets, scripts and videos that can't be loaded. */
class VigiloResourcePlugin extends MonitorPlugin {
  static pluginId = "VigiloResourcePlugin";
  pluginVer = "2.0.3";

  init(reporter: VigiloReporter) {
    this.listenResourceError();
    this.reporter = reporter;
  }

  listenResourceError() {
    // In the capture phase: these events don't bubble.
    window.addEventListener(
      "error",
      (event) => {
        if (isResourceFailure(event)) this.reportFailure(event.target);
      },
      true,
    );
  }

  private reportFailure(element: ResourceElement) {
    const url = resourceUrl(element);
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

  tagNameToType({ tagName, rel = "" }: Element & { rel?: string }) {
    switch (tagName.toLowerCase()) {
      case "img":
        return resourceTypes.image;
      case "link":
        return rel.toLowerCase() === "stylesheet" ? resourceTypes.styleSheet : resourceTypes.other;
      case "script":
        return resourceTypes.script;
      case "video":
        return resourceTypes.video;
      default:
        return resourceTypes.other;
    }
  }
}

/** An empty `src` resolves to the page's own URL. */
function resourceUrl({ src, href }: ResourceElement) {
  const url = src || (typeof href === "object" ? href.baseVal : href);
  return !url || withoutFragment(url) === withoutFragment(location.href) ? "empty src" : url;
}

const withoutFragment = (url: string) => url.split("#")[0];

registerPlugin("resource", VigiloResourcePlugin);
