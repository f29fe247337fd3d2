/*
 * Serves the two scripts that consoles load from the assets host, and a small account centre on a
 * host of its own. A console's check asks `/cert/status` whether its account is certified. `/info`
 * shows the form, and posting a name there adds the account to `CertifiedAccounts`, the state that
 * both routes read. The account is the `account` parameter of the console's URL: the status call
 * carries it directly, while `/info` finds it inside `from`.
 */
import { fromLocalHost } from "../../../build/local-hosts.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import {
  careWidgetPath,
  certCheckPath,
  certDomainList,
  consoleAccountHost,
  consoleHomeHost,
} from "../../../src/shared/settings/content-pages.ts";
import { plainDocument } from "../../fixtures/plain-page.ts";
import {
  corsHeaders,
  file,
  formOf,
  json,
  type Route,
  redirect,
  type Service,
  type ServiceRequest,
  text,
} from "../../server/api.ts";

const defaultAccount = "demo";

/**
 * The class is what `marketplace.state` is asked for, and both routes must name the same one to
 * see the same accounts.
 */
class CertifiedAccounts extends Set<string> {
  constructor() {
    super([defaultAccount]);
  }
}

const fakeScript = (path: string, name: string): Route => ({
  host: assetsHost,
  path,
  handle: (request) => file(name, import.meta.url, { headers: corsHeaders(request) }),
});

/** The console that sent the visitor here; no other page is returned to. */
function consoleUrl({ query: { from = "" } }: ServiceRequest) {
  // A missing or relative `from` gives undefined here, where `new URL` alone would throw.
  const url = URL.canParse(from) ? new URL(from) : undefined;
  return url && certDomainList.includes(fromLocalHost(url.host)) ? url : undefined;
}

const accountOf = (url?: URL) => url?.searchParams.get("account") ?? defaultAccount;

const certificationForm = `<p>使用控制台前，请先完成实名认证。</p>
<form method="post"><label>真实姓名 <input name="name" required></label> <button>提交认证</button></form>`;

/** The two outside scripts of the consoles, and the account centre to which the check sends visitors. */
export const service: Service = {
  routes: [
    fakeScript(careWidgetPath, "./care-widget.js"),
    fakeScript(certCheckPath, "./cert-check.js"),
    {
      host: consoleAccountHost,
      path: "/cert/status",
      handle(request, marketplace) {
        // The check script passes this on as a number: 1 for a certified account, 0 for another.
        const status = Number(marketplace.state(CertifiedAccounts).has(accountOf(request.url)));
        return json({ status }, { headers: corsHeaders(request) });
      },
    },
    {
      host: consoleAccountHost,
      path: "/info",
      handle(request, marketplace) {
        const certified = marketplace.state(CertifiedAccounts);
        const from = consoleUrl(request);
        const home = `//${consoleHomeHost}/`;
        if (request.method !== "POST") {
          const done = `<p>已完成实名认证。<a href="${home}">返回工作台</a></p>`;
          return plainDocument("账号中心", certified.has(accountOf(from)) ? done : certificationForm);
        }
        if (!formOf(request).name?.trim()) return text("name is required.", { status: 400 });
        certified.add(accountOf(from));
        // Without an accepted console the visitor returns to `/info`, which then shows the
        // finished note instead of the form.
        return redirect(from?.href ?? "/info");
      },
    },
  ],
};
