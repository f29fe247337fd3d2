/*
 * Puts an anti-robot check in front of a small goods page and answers the requests around it. The
 * query of a page request becomes a demand, which goes to `guard` together with the request; the
 * goods appear when `guard` has no answer of its own. The outcome page reads the result back
 * through `hasPass`, and the probe route records its request before it sends a script.
 */
import { protectedPage } from "../../../pages/verification/location.ts";
import { riskReportHost } from "../../../src/shared/settings/risk-control.ts";
import { alternateSecurityHost, securityHost } from "../../../src/shared/settings/verification.ts";
import { goods } from "../../fixtures/goods.ts";
import { type Marketplace, type Service, type ServiceRequest, script } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { hasPass } from "./checks.ts";
import { drawings } from "./drawings.ts";
import { edge, guard } from "./edge.ts";
import { outsideScripts } from "./outside-scripts.ts";
import { plainPage } from "./plain-page.ts";

/** The anti-robot service: the edge with its endpoints, a page that it protects, and the outside scripts. */
export const service: Service = {
  edge,
  routes: [
    { ...protectedPage, handle: serveProtectedPage },
    { host: [securityHost, alternateSecurityHost], path: "/", handle: showOutcome },
    { host: riskReportHost, path: "/rp", handle: answerRiskProbe },
    ...outsideScripts,
    imageRoute("verification", drawings),
  ],
};

/** Here, unlike in production, a link chooses the check: `?check=<action>` and a few switches. */
function serveProtectedPage(request: ServiceRequest, marketplace: Marketplace) {
  // Without `?check=` the action is `captcha`; the other switches stay undefined when the link
  // leaves them out.
  const {
    check: action = "captcha",
    language,
    showCenterClose,
    appUpgrade,
    pureCaptcha,
    pureDenyWait,
  } = request.query;
  // The language is kept only if word characters and hyphens make up the whole value: `zh-CN`
  // passes, while `zh CN` becomes undefined.
  const config = { language: language?.match(/^[\w-]+$/)?.[0] };
  const demand = { action, config, custom: { showCenterClose, appUpgrade, pureCaptcha, pureDenyWait } };
  const list = goods(0, 4).map(
    ({ link, image, title, price }) =>
      `<li><a href="${link}"><img src="${image}" alt="">${title} <b>¥${price}</b></a></li>`,
  );
  // This goes into a double-quoted `onclick`, so it uses single quotes alone. A max-age of 0
  // expires the cookie, which works only with the domain and path it was set with.
  const forgetPass = `document.cookie='x5sec=;path=/;max-age=0;domain=${marketplace.cookieDomain(request)}';location.replace(location.href.replace(/.jumpReturn=true/,''))`;
  return (
    guard(demand, request, marketplace) ??
    plainPage("今日特价", `<ul>${list.join("")}</ul><button onclick="${forgetPass}">再验证一次</button>`)
  );
}

/** An app's native component closes its web view on the way here, and looks for the pass. */
function showOutcome(request: ServiceRequest, marketplace: Marketplace) {
  return plainPage(
    hasPass(request, marketplace) ? "验证通过" : "未通过验证",
    "<p>在应用里，验证窗口会在这时关闭。</p>",
  );
}

async function answerRiskProbe(request: ServiceRequest, { records, content }: Marketplace) {
  // Recording comes before the first await, so the request is kept even if the manifest can't be
  // read.
  records.collect(request);
  const probe = (await content.manifest()).scripts.find(({ id }) => id === "sentrel-cookie-probe");
  // If the manifest has no such script, the answer is an empty script.
  return script((probe && (await content.file(probe.file))) ?? "", { verbatim: true });
}
