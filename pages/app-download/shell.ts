/*
 * Builds the phone page that offers the mall's app, first as plain markup and then through the
 * download module. One data object feeds both: the static offer, and the JSON that the module is
 * started with. The scripts at the end run in document order: libraries, loader configuration,
 * module files, then the call that starts the module. If the loader isn't there, the configuration
 * and the start are skipped and the plain offer stays.
 */
import type { PageShell } from "../../build/pages.ts";
import { type DownloadPageData, downloadModule } from "../../src/appwake/api.ts";
import { planCombos } from "../../src/loader/api.ts";
import {
  mallAndroidDownloadUrl,
  mallAppStoreUrl,
  mallMobileHost,
  wakeImageUrl,
} from "../../src/shared/settings/app-wake.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import styles from "./shell.css?inline";

/**
 * With satisfies, the object is checked against DownloadPageData but keeps its own type, so the
 * markup below can read its fields without checks. The poster address swaps the first ".apk" for
 * "-poster.apk"; an address without ".apk" would come out unchanged.
 */
const data = {
  iosDownloadUrl: mallAppStoreUrl,
  androidDownloadUrl: mallAndroidDownloadUrl,
  androidSrcDownloadUrlList: [
    { src: "poster", href: mallAndroidDownloadUrl.replace(".apk", "-poster.apk") },
    { src: "partner", href: `https://${mallMobileHost}/download/package` },
  ],
  logo: wakeImageUrl("lumeria"),
  title: "手机Lumeria",
  slogan: "品牌好货，从产地直达",
  defaultBanner: wakeImageUrl("mall-banner"),
  bannerList: [{ beaconry: "winter", img: wakeImageUrl("winter-828-1272") }],
} satisfies DownloadPageData;

/** Stands until the page's code has come, and when it doesn't. */
const plainOffer = `<div class="lmr-download-content plain-offer">
<header><img src="${data.logo}" width="72" height="72" alt=""><div><h1>${data.title}</h1><p>${data.slogan}</p></div></header>
<div class="lmr-download-buttons"><a class="btn" href="${data.iosDownloadUrl}">iPhone版</a><a class="btn" href="${data.androidDownloadUrl}">Android版</a></div>
</div>`;

export const page: PageShell = {
  title: "The mall's app: open or download",
  about:
    "Tries the app at the target that its link names, then the download. Open it with a phone's user agent.",
  host: mallMobileHost,
  path: "/download",
  device: "phone",
  samples: {
    "Without trying by itself": "?debug=1",
    "A link to an item": "?type=detail&key=123&beaconry=winter",
    "Download only": "?downloadOnly=1&src=poster",
    "A shop's own app (Android)": "?shopId=2081437265",
  },
  // The data is stringified and then inlined, so run receives a JSON string as its second
  // argument, not an object. The class of the root element is set in the head, before the body is
  // parsed; a user agent that names neither Android nor an iOS device gets on-pc.
  html(tools) {
    // The same seed plans the files and configures the loader in the browser, so both go by one
    // description of the modules.
    const seed = tools.seed([downloadModule]);
    // These are printed after the require.config call, so the configuration is in place before the
    // files run.
    const combos = planCombos(seed, [downloadModule]).scripts.map((url) => `<script src="${url}"></script>`);
    // The logger comes first: on iOS, trying the app stops whatever is still loading.
    return tools.document({
      title: "下载手机Lumeria",
      meta: { "data-spm": "a223j" },
      bodyAttributes: { "data-spm": "8443192" },
      preconnect: [imageHost],
      styles,
      head: `<script>document.documentElement.className = /Android/.test(navigator.userAgent) ? "on-android" : /iPhone|iPad|iPod/.test(navigator.userAgent) ? "on-ios" : "on-pc";</script>`,
      body: `<main><div class="mosaiko-app-download">${plainOffer}</div>
<p class="lmr-download-help">
<button type="button" class="j_lmr-download-android-pack">下载遇到问题？</button>
<a class="j_lmr-download-ios-down-by-hand" href="${data.iosDownloadUrl}">手动前往App Store下载</a>
<span class="both-systems">下载到手机：<a href="${data.iosDownloadUrl}">iPhone版</a><a href="${data.androidDownloadUrl}">Android版</a></span>
</p></main>
<script src="${tools.scripts("tallyx", "tessel", "tessel-polyfill")}"></script>
<script>if (window.require) require.config(${tools.inline(seed)});</script>
${combos.join("\n")}
<script>
if (window.require) require([${tools.inline(downloadModule)}], function (run) {
  run(null, ${tools.inline(JSON.stringify(data))});
});
</script>`,
    });
  },
};
