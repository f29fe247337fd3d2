/*
 * Builds a small page whose head script sends the visitor on to the sign-in, with a link in the
 * body for when that doesn't happen. The config is written ahead of the redirect code, so
 * `g_config` is set by the time that code runs.
 */
import type { PageShell } from "../../../build/pages.ts";
import { loginRedirectScript } from "../../../src/mallnav/api.ts";
import { mallLoginHosts, marketplaceMobileLoginHosts } from "../../../src/shared/settings/mall.ts";
import { frameworkScripts } from "./parts.ts";

const config = { devId: "pc", headerVersion: "1.4.0", loadModulesLater: true, sl: "node" };

export const loginPage: PageShell = {
  title: "Mall sign-in",
  about: "Sends the visitor on to the marketplace's sign-in, and from there back to the mall.",
  host: mallLoginHosts[0],
  path: "/",
  device: "phone",
  // The link needs no script and leads to the first of the marketplace's mobile sign-in hosts.
  html: (tools) =>
    tools.document({
      title: "Lumeria--登录",
      styles:
        "main{margin:35vh 0 0;color:#555;font:15px/2 sans-serif;text-align:center}h1{font-size:18px}a{color:#c8102e}",
      head: `<script>g_config = ${tools.inline(config)};\n${loginRedirectScript()}</script>`,
      body: `<main><h1>正在前往登录</h1><a href="//${marketplaceMobileLoginHosts[0]}/login.htm">没有跳转？点这里</a></main>
<script src="${tools.scripts(...frameworkScripts)}"></script>`,
    }),
};
