/*
 * Describes one recruitment home page under five addresses. homePage turns a language, a path and
 * two texts into a shell, whose html() hands that language's edition, the four modules and the
 * styles to olderPageDocument. Three of the addresses carry the Chinese edition and two the
 * English one.
 */
import type { PageShell } from "../../build/pages.ts";
import { recruitmentModules } from "../../src/merchant/api.ts";
import { olderPageDocument } from "../../src/render/shell/older-page.ts";
import { systemFontStack } from "../../src/shared/settings/fonts.ts";
import {
  pageUrlCodeMap,
  recruitmentHost,
  recruitmentImages,
  recruitmentPagesPath,
} from "../../src/shared/settings/merchant.ts";
import styles from "./shell.css?inline";

/**
 * The whole edition is spread into the document's options, so a key added here reaches
 * olderPageDocument as well.
 */
const editions = {
  zh: { lang: "zh-CN", title: "Lumeria Global 招商", pageId: "lmg-recruit-zh" },
  en: { lang: "en", title: "Sell on Lumeria Global", pageId: "lmg-recruit-en" },
};

const { navigation, home, intentionForm, footer } = recruitmentModules;

/**
 * The language picks the edition when the document is built, and the samples repeat it in the
 * query, where code in the browser can read it.
 */
const homePage = (language: "zh" | "en", path: string, title: string, about: string): PageShell => ({
  title,
  about,
  host: recruitmentHost,
  path,
  device: "phone",
  samples: {
    Home: `?lang=${language}`,
    "From a campaign, with the form open": `?lang=${language}&channel=trade_fair&showSubmit=true`,
  },
  // Each module name gets "/index" appended, and the list keeps the order of the page, from
  // navigation down to footer.
  html: (tools) =>
    olderPageDocument(tools, {
      ...editions[language],
      kind: "component",
      device: "phone",
      flags: { __vyxa_adapter: { type: "rpx" } },
      firstScreenModules: [navigation, home, intentionForm, footer].map((name) => `${name}/index`),
      heroImageUrl: `${recruitmentImages}/intro.svg`,
      styles: `${styles}body{font-family:${systemFontStack}}`,
    }),
});

const about = "An overseas brand reads the offer, and applies through the intention form.";
const linkedAbout = "The same home, at the URL to which the site's navigation links.";

/**
 * For the two index pages the code is appended to the path as it stands, with no slash put between
 * them.
 */
export const pages = {
  "recruitment-zh": homePage("zh", "/cn", "Merchant recruitment, Chinese", about),
  "recruitment-en": homePage("en", "/en", "Merchant recruitment, English", about),
  "recruitment-index-zh": homePage(
    "zh",
    recruitmentPagesPath + pageUrlCodeMap.zh.INDEX,
    "Merchant recruitment, Chinese, by page code",
    linkedAbout,
  ),
  "recruitment-index-en": homePage(
    "en",
    recruitmentPagesPath + pageUrlCodeMap.en.INDEX,
    "Merchant recruitment, English, by page code",
    linkedAbout,
  ),
  "recruitment-built-in": homePage(
    "zh",
    "/",
    "Merchant recruitment, built-in configuration",
    "The site's root, whose module data only switches to the modules' built-in texts.",
  ),
};
