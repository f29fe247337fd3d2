import { nearPath } from "../../../shared/reporting/element-paths";
import { isResourceFailure } from "../../../shared/reporting/error-events";
import { RESERR } from "../../monitoring/log-record";
import { MonitorPlugin } from "../plugin-contract";
import type { VigiloReporter } from "../reporter";

type Failed = HTMLElement & { src?: string; href?: string | SVGAnimatedString; error?: MediaError };

/** Reports pictures, style sheets, scripts and videos that can't be loaded. */
class VigiloResourcePlugin extends MonitorPlugin {
  static pluginId = "VigiloResourcePlugin";
  pluginVer = "2.0.3";

  init(reporter: VigiloReporter) {
    this.listenResourceError();
    this.reporter = reporter;
  }

  listenResourceError() {
    // On its way down: such events don't come back up.
    window.addEventListener(
      "error",
      (event) => {
        if (isResourceFailure(event)) this.takeFailure(event.target as Failed);
      },
      true,
    );
  }

  private takeFailure(element: Failed) {
    const address = addressOf(element);
    this.reporter.report({
      msg: `${address} 加载失败`,
      w_res: address,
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
        return 1;
      case "link":
        return rel.toLowerCase() === "stylesheet" ? 2 : -1;
      case "script":
        return 3;
      case "video":
        return 11;
      default:
        return -1;
    }
  }
}

function addressOf({ src, href }: Failed) {
  const address = src || (typeof href === "object" ? href.baseVal : href);
  return !address || withoutFragment(address) === withoutFragment(location.href) ? "empty src" : address;
}

const withoutFragment = (address: string) => address.split("#")[0];

(window as any).vigiloResourcePlugin = VigiloResourcePlugin;
