import { element } from "../../shared/markup";
import { secureScheme } from "../../shared/settings/url-parts";
import { toQuery } from "../log-beacon";
import { isCaptchaAction } from "../page/action-names";
import type { PageConfig } from "../page/config";
import { feedbackUrl, requestedBase } from "./feedback-url";
import { log } from "./log";

export const linkIds = { default: "snrq-feedback-btn", pure: "pure-snrq-feedback-btn" };

const feedbackCodes: Record<string, number> = {
  captcha: 1,
  deny: 2,
  wait: 3,
  captchanlp: 4,
  captchacapslide: 5,
  block: 6,
  denyrelogin: 7,
  denyupgrade: 8,
  captchacapslidev2: 9,
  captchascene: 9,
  loginlv: 10,
};

export function feedbackLink(
  text: string | undefined,
  id: string,
  uuid: string | undefined,
  { action, appUpgrade, HOST, PATH, SECDATA }: PageConfig,
) {
  const isCaptcha = isCaptchaAction(action);
  // A mini-program may open only the hosts that it has registered.
  const host = navigator.userAgent.includes("miniProgram") ? location.host : HOST;
  const base =
    (!isCaptcha && requestedBase((value) => log(`Feedback origin illegal:${JSON.stringify(value)}`))) ||
    `${secureScheme}//${host}${PATH}`;
  const query = toQuery({
    ...(isCaptcha || action === "loginlv" ? { x5secdata: SECDATA } : { uuid }),
    type: feedbackCodes[appUpgrade ? "denyupgrade" : action],
  });
  return element("a", { id, href: feedbackUrl(base, query), target: "_blank", rel: "noopener" }, text);
}

/** The link as markup, for host pages. */
export const getFeedbackLink = (...args: Parameters<typeof feedbackLink>) => feedbackLink(...args).outerHTML;
