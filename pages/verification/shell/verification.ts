/*
 * Builds the template of the robot check. `config` is written into the page as `window._config_`,
 * a second inline script adjusts it to the address and adds the custom settings, and only then
 * does `punishpage` load. That order has to stay, since the settings must be complete before the
 * program starts. The scripts marked `async` are outside this order and may run at any point.
 */
import type { PageShell } from "../../../build/pages.ts";
import { riskScriptsHost } from "../../../src/shared/settings/risk-control.ts";
import { sliderAppKey } from "../../../src/shared/settings/verification.ts";
import { protectedPage } from "../location.ts";
import styles from "../verification.css?inline";
import { trackerScripts } from "./tracker-scripts.ts";

/** The edge fills the "###" places for each check, and may add keys. */
const config = {
  renderTo: "#humanix",
  HMXQTOKENSTR: "###HMXQTOKENSTR###",
  action: "###ACTION######SUB_TYPE###",
  HOST: "###HOST###",
  PATH: "###PATH###",
  FORMACTIOIN: "###PATH###/_____qzd_____/verify/",
  SNRQSTEP: "100",
  SECDATA: "###SECDATA###",
  HMXQAPPKEY: sliderAppKey,
  isUpgrade: "false",
  customImage: "",
  logo: "",
  logoLink: "",
  copyright: "",
  humanixCallback: "",
  language: "",
  languageConfig: "",
  languageConfigJson: "",
  humanixLanguage: "",
  url: "###PATH###/_____qzd_____/punish?x5secdata=###SECDATA###",
  js: "",
  css: "",
  crossSite: "###CROSS_SITE###",
};

/**
 * `protectedPage` supplies `host` and `path`, so the check is shown at the address of the page it
 * replaces. Most samples are a query for that address or nothing at all; the one for the native
 * component begins with a slash and names a path of its own.
 */
export const verificationPage: PageShell = {
  title: "Robot check",
  about: "The edge serves it in place of a protected page, until the visitor has passed.",
  ...protectedPage,
  isTemplate: true,
  samples: {
    Slider: "",
    "Slide puzzle": "?check=captchacapslide",
    Scratch: "?check=captchacapslidev2",
    Quiz: "?check=captchanlp",
    "Identity check": "?check=captchavi",
    Refusal: "?check=deny&showCenterClose=1",
    Wait: "?check=wait",
    "App upgrade": "?check=denyupgrade&appUpgrade=1",
    "In Chinese": "?language=zh-CN",
    "In Vietnamese": "?language=vi",
    "Pure slider": "?pureCaptcha=1",
    "Pure notice": "?check=wait&pureDenyWait=1",
    "In a mini-program": "?platform=my&as=mini-program",
    "In the native component": "/_____qzd_____/punish?native=1&as=app",
  },
  desktopSamples: { Close: "?check=close" },
  // The scripts without `async` hold up the parser and so run from top to bottom. With
  // `?hmxqLanguage=vi` the inline script sets `humanixLanguage` to "vi" in place of the value from
  // `config`; without the parameter that value stays. `Object.assign` keeps what an earlier script
  // has put into `_custom_config_`, but on a shared key such as `templateName` the server's value
  // wins. `crossorigin` makes the browser fetch these files with CORS, so the host must allow it.
  html: ({ document, scripts, inline }) =>
    document({
      // Until the program knows the visitor's language.
      title: "Verification",
      lang: "en",
      meta: { robots: "noindex" },
      styles,
      // Nothing is painted while the head waits for a script, so the placeholder stands before them all.
      body: `<punish-component><p role="alert">请刷新页面重试<br>Please refresh the page and try again</p></punish-component>
<script src="${scripts("qrcode", "breezel", "gatx-newer")}" crossorigin></script>
<script id="statora-wardelo" src="//${riskScriptsHost}/secdev/entry/index.js" async></script>
<script id="vndq-beacon-statora" src="${scripts("tallyx")}" exparams="category=&amp;userid=&amp;statora" async></script>
<script>
window._config_ = ${inline(config)};
</script>
<!--rgv587_flag:sm-->
<script>
(function () {
  var serverCustomConfig = ${inline({ templateName: "sentrel通用" })};
  var language = new URLSearchParams(location.search).get("hmxqLanguage");
  if (language && window._config_) _config_.humanixLanguage = language;
  window._custom_config_ = Object.assign(window._custom_config_ || {}, serverCustomConfig);
})();
</script>
<script src="${scripts("punishpage")}" crossorigin></script>
<script src="${scripts(...trackerScripts, "punishpage-tracker")}" crossorigin async></script>`,
    }),
};
