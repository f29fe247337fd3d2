import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { customerCareHost } from "../../../src/shared/settings/channel-modules.ts";
import { mallActivityHost } from "../../../src/shared/settings/mall.ts";
import { plainPage } from "../../fixtures/plain-page.ts";
import { file, type Route, type Service } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { activityPage } from "./activity.ts";
import { affiliateApi } from "./affiliate-items.ts";
import { banners, channelImages } from "./drawings.ts";
import { globalChannelPage } from "./global-channel.ts";
import { importChannelPage } from "./import-channel.ts";

/**
 * `name` is a file in the `fakes` folder beside this module, without its extension. A path may end
 * in "*", so that one script answers for a whole folder of addresses.
 */
const fake = (host: string, path: string, name: string): Route => ({
  host,
  path,
  // The header lets a page on another origin load the script in CORS mode; without it the browser
  // would refuse such a request.
  handle: () =>
    file(`./fakes/${name}.js`, import.meta.url, { headers: { "access-control-allow-origin": "*" } }),
});

/**
 * Answers with a titled text page, for links that leave the pages under test and need only a
 * recognisable destination.
 */
const notice = (host: string, path: string, title: string, text: string): Route => ({
  host,
  path,
  handle: () => plainPage(title, text),
});

/** The data of the older generation's pages and of the landing page, and the outside scripts that they load. */
export const service: Service = {
  dataPages: [activityPage, importChannelPage, globalChannelPage],
  gatewayApis: [affiliateApi],
  routes: [
    imageRoute("banners", banners),
    imageRoute("channel", channelImages),
    fake(customerCareHost, "/dialog.js", "care-dialog"),
    fake(assetsHost, "/mui-share/*", "share"),
    fake(assetsHost, "/mui-lib-smartbanner/*", "smart-banner"),
    fake(assetsHost, "/import-top-navigation/*", "top-navigation"),
    notice(customerCareHost, "/intl/index.htm", "在线客服", "您好，请问有什么可以帮您？"),
    notice(mallActivityHost, "/wow/act/14700/building", "活动还没开始", "会场正在布置，请稍后再来。"),
  ],
};
