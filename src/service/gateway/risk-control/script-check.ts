import { riskReportHost } from "../../../shared/settings/risk-control";
import { secureScheme } from "../../../shared/settings/url-parts";
import { mayRepeat } from "../repeats";
import type { GatewayRequest } from "../types";

const modules = ["fy", "stlq", "uab", "hmxq", "ns", "et"];

/**
 * Tells the risk service which of its scripts run on the page when the gateway's answer asks for that; true
 * when the request is to be sent again.
 */
export function answerScriptCheck(request: GatewayRequest) {
  const { ret, uuid, serid } = request.options.retJson!;
  if (!String(ret).includes("CHECKJS_FLAG") || !uuid || !serid || !mayRepeat(request, "checkScripts")) {
    return false;
  }
  try {
    const hasCollector = !!(document as any)._wardelo_data2;
    let address = `${secureScheme}//${riskReportHost}/ts?ext=200&uuid=${uuid}&serid=${serid}&wardelo=${hasCollector}`;
    address += `&href=${location.href.slice(0, 128)}`;
    for (const name of modules) {
      const module = (window as any)[`__${name}Module`];
      if (module) address += `&${name}ModuleLoad=${module.load}&${name}ModuleInit=${module.init}`;
    }
    const image = new Image();
    image.src = address;
    document.body.append(image);
  } catch (error) {
    console.error("上报异常", error);
  }
  return true;
}
