/*
 * Fills the built verification shell for one check and returns it as an HTML response. Plain
 * values replace the `###NAME###` marks, then the check's own keys are merged into two JSON
 * objects in the page's script, and `showInApp` gets the finished text.
 */
import { inlineJson } from "../../../build/escape.ts";
import { documentHeaders } from "../../../server-render/api.ts";
import { html, type Marketplace, type ServiceRequest } from "../../server/api.ts";
import { showInApp } from "../apps/show-in-app.ts";
import type { Check } from "./checks.ts";

/** The shell with one check's values written into it. */
export async function verificationPage(check: Check, request: ServiceRequest, marketplace: Marketplace) {
  const { content, localNames } = marketplace;
  const { url, headers } = request;
  // The keys are the names between the marks in the shell. Over https, unless names are local, a
  // host such as `shop.example` becomes `shop.example:443`, since `url.host` leaves out the
  // default port.
  const values: Record<string, string> = {
    ACTION: check.action,
    SUB_TYPE: "",
    HMXQTOKENSTR: check.token,
    SECDATA: check.id,
    HOST: url.protocol === "https:" && !localNames ? `${url.host}:443` : url.host,
    PATH: check.path,
    CROSS_SITE:
      headers["sec-fetch-site"] === "cross-site" && headers["sec-fetch-dest"] === "iframe" ? "1" : "0",
  };
  const shell = (await content.pages()).find(({ name }) => name === "verification");
  if (!shell) throw new Error("The verification page's shell is missing.");
  // The text that the pattern matched arrives as `json` and must parse; a key of the check wins
  // over the same key in the shell.
  const addKeys = (keys?: object) => (json: string) => inlineJson({ ...JSON.parse(json), ...keys });
  // The marks stand inside quoted strings, so the slice takes off the quotes that JSON adds and
  // keeps its escapes.
  const page = (await content.renderPage(shell))
    .replace(/###(\w+)###/g, (_, name: string) => inlineJson(values[name]).slice(1, -1))
    .replace(/(?<=window\._config_ = ).*(?=;)/, addKeys(check.config))
    .replace(/(?<=serverCustomConfig = ).*(?=;)/, addKeys(check.custom));
  return html(showInApp(request, page), { headers: documentHeaders });
}
