/*
 * Answers the request for a star's script with a single response: global variables first, then the
 * library files. The star decides the flags and plugins, while the configuration comes from the
 * gateway API, called within the server with the visitor's user agent and page. If that call
 * reports a failure, the script is still served and carries the response as error information.
 */
import { libraryFile } from "../../../src/appwake/api.ts";
import { marketplaceIPhoneStoreUrl } from "../../../src/shared/settings/app-wake.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { type Marketplace, type ServiceRequest, script } from "../../server/api.ts";
import { callApi, isSuccess } from "../gateway/call-api.ts";
import { configApi } from "./gateway-apis.ts";
import { Stars } from "./stars.ts";

/** One script for a star id: what the server has decided, the configuration, the plugins and the core. */
export async function wakeScript({ query, url, headers }: ServiceRequest, marketplace: Marketplace) {
  const starId = query.id ?? "";
  // An unknown or missing id gets both flags off.
  const { evokeUIEnable = false, autoFailPopEnable = false } = marketplace.state(Stars).get(starId) ?? {};
  // Star 169 gets evoke-ui, autofail-pop, evoke-login and core; star 7 the same without
  // autofail-pop.
  const parts = ["evoke-ui", ...(autoFailPopEnable ? ["autofail-pop"] : []), "evoke-login", "core"];
  const files = parts.map((name) => libraryFile(`plugin-${name}`));

  // The referer is the page that loads the script; without one, the script's own URL stands in.
  const params = JSON.stringify({ star_id: starId, url: headers.referer ?? url.href, v: "2" });
  const response = await callApi(marketplace, {
    api: configApi,
    data: { ua: headers["user-agent"], params },
  });
  const hasConfig = isSuccess(response);
  const startInfo = {
    source: "er",
    gatxCache: false,
    enableGatxCache: true,
    erLogicEnable: true,
    evoCache: true,
    abGroupId: "er",
    isSmb: false,
    appAdaptiveValid: false,
    os: "ios",
    adaptiveRes: {},
    starId,
    gatxResult: hasConfig ? "SUCCESS" : "ERROR",
    gatxErrInfo: hasConfig ? undefined : response,
    enableGatxCacheCheck: marketplaceIPhoneStoreUrl,
    evokeUIEnable,
    autoFailPopEnable,
    fetchCdnUrl: `https://${assetsHost}/??${files.join(",")}`,
  };

  // The globals come before the files, so they are set when the library code runs.
  const statements = [
    `window.$cbmq_er_info=${JSON.stringify(startInfo)};`,
    'window.orvq_cbmq_config=Object.assign(window.orvq_cbmq_config||{},{cbmq_gid:"gid_er_er|gid_er_af_pop"});',
    hasConfig ? `window.$cbmq_evoke_er_config=${JSON.stringify({ ...response, retType: 0 })};` : "",
  ];
  return script([...statements, ...(await marketplace.content.files(files))].join("\n"));
}
