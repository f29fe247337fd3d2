/*
 * Maps the segment after the endpoints' folder to the function that answers it. The table joins
 * the captcha and identity steps with endpoints that show a check, take the page's reports and
 * take feedback. Being a Map, it finds nothing for a segment such as "constructor", which a plain
 * object would inherit.
 */
import { feedbackToken } from "../../../src/shared/settings/verification.ts";
import { json, text } from "../../server/api.ts";
import { judgeForm, judgePuzzle, judgeSlide, setPuzzle } from "./captchas.ts";
import { Checks, hasPass } from "./checks.ts";
import type { Endpoint } from "./endpoint.ts";
import { askForIdentity, returnFromIdentity } from "./identity-check.ts";
import { plainPage } from "./plain-page.ts";
import { verificationPage } from "./verification-page.ts";

/** A frame comes back here from the identity check, with a pass and a check that has ended. */
const punish: Endpoint = ({ request, marketplace, path, check }) => {
  // This counts only if no open check was found; an open one is shown with its own action.
  const action = hasPass(request, marketplace) ? "close" : "captcha";
  return verificationPage(check ?? marketplace.state(Checks).start({ action }, path), request, marketplace);
};

const report: Endpoint = ({ request, marketplace }) => {
  const { query, cookies } = request;
  // An empty x5secdata is accepted, an absent one is not.
  if (!query.type || query.x5secdata === undefined)
    return text("type or x5secdata is missing", { status: 400 });
  marketplace.records.collect(request, { boilerplate: ["v", "x5secdata"] });
  // The code is 0 either way; the message alone tells the page that its test cookie didn't come
  // back.
  const hasLostCookie = query.type === "loadPageSuccess" && !cookies["snrq-cookie-test"];
  return json({ result: { code: 0, message: hasLostCookie ? "cookieDisabled" : "success" } });
};

const feedback: Endpoint = ({ request, marketplace }) => {
  // Comes before the look at the method, so the token guards both the form and its submission,
  // which goes to the same URL.
  if (request.query.rand !== feedbackToken) return text("Not a feedback link", { status: 403 });
  if (request.method === "POST") {
    marketplace.records.collect(request, { boilerplate: ["rand"] });
    return plainPage("感谢您的反馈", "<p>我们会尽快核查。</p>");
  }
  return plainPage(
    "问题反馈",
    `<form method="post"><label for="text">请描述您遇到的问题</label>
<textarea id="text" name="text" rows="5" required></textarea><button>提交</button></form>`,
  );
};

/** By the first segment below the endpoints' folder. */
export const endpoints = new Map(
  Object.entries({
    punish,
    report,
    page: feedback,
    slide: judgeSlide,
    verify: judgeForm,
    newslidecaptcha: setPuzzle,
    newslidevalidate: judgePuzzle,
    viurl: askForIdentity,
    viverify: returnFromIdentity,
  }),
);
