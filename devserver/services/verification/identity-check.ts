/*
 * Lets a visitor through an identity check in two calls. The first shows a form and, on the right
 * code, marks the open check as identified and redirects; the second requires that mark and
 * exchanges the check for a pass. The mark lives on the check itself, so both calls must name the
 * same one.
 */
import { fromLocalHost } from "../../../build/local-hosts.ts";
import { isOwnHost } from "../../../src/shared/urls/domains.ts";
import { formOf, redirect, type ServiceRequest, text } from "../../server/api.ts";
import { grantPass } from "./checks.ts";
import type { Endpoint } from "./endpoint.ts";
import { plainPage } from "./plain-page.ts";

/** No message is sent here, so the page shows the code. */
export const identityCode = "246810";

/**
 * A relative URL takes the request's own host. `canParse` goes first because `new URL` would throw
 * on a malformed one.
 */
function isOwnUrl(url: string | undefined, { url: base }: ServiceRequest): url is string {
  return !!url && URL.canParse(url, base) && isOwnHost(fromLocalHost(new URL(url, base).host));
}

export const askForIdentity: Endpoint = ({ request, check }) => {
  const returnPoint = request.query.snrqOriginalUrl;
  if (check?.action !== "captchavi" || !isOwnUrl(returnPoint, request)) {
    return text("No such identity check", { status: 403 });
  }
  const { code } = formOf(request);
  if (code === identityCode) {
    check.isIdentified = true;
    return redirect(returnPoint);
  }
  return plainPage(
    "身份验证",
    `<form method="post"><label for="code">请输入发送到 138****0000 的验证码（这里是 ${identityCode}）</label>
<input id="code" name="code" inputmode="numeric" autocomplete="one-time-code" required>
${code ? '<span role="alert">验证码不对，请重新输入</span>' : ""}<button>确定</button></form>`,
  );
};

export const returnFromIdentity: Endpoint = ({ request, marketplace, check }) => {
  const { entrance, originalUrl } = request.query;
  if (!check?.isIdentified) return text("The identity has not been checked", { status: 403 });
  if (entrance === "mini") {
    const headers = grantPass(check, request, marketplace);
    // The target "/" limits the message to a parent of this page's own origin.
    return plainPage("验证通过", '<script>parent.postMessage("smToken=token", "/")</script>', { headers });
  }
  // Judged before the pass is granted, so a refused URL leaves the check open for another try.
  if (!isOwnUrl(originalUrl, request)) return text("Not a page of ours", { status: 403 });
  return redirect(originalUrl, grantPass(check, request, marketplace));
};
