import { afterEach, expect, test, vi } from "vitest";
import { readConfig } from "../page/config";
import { getI18nProps } from "./choose";
import { createPageTexts } from "./page-texts";
import { createWidgetTexts } from "./widget-texts";

const choose = (config: object) => getI18nProps(readConfig(config));
const rows = createPageTexts();

afterEach(() => {
  vi.restoreAllMocks();
  window._custom_config_ = undefined;
});

test("no row lacks a text", () => {
  const sizes = (table: object) => [...new Set(Object.values(table))].map((row) => Object.keys(row).length);
  const times = (count: number, size: number) => Array(count).fill(size);
  expect(sizes(rows)).toEqual([14, 17, 17, ...times(4, 14), ...times(4, 13), ...times(13, 14)]);
  expect(sizes(createWidgetTexts())).toEqual([6, 6, 1, ...times(17, 18)]);
});

test.each([
  [{ language: "zh-cn" }, "zh-CN", "cn", "向右滑动验证"],
  [{ language: "en-us" }, "en-US", "en", undefined],
  [{ language: "he" }, "iw-HE", "iw_HE", "יש להחליק כדי לאמת"],
  [{ language: "ms" }, "ms-MY", "en", undefined],
  [{ language: "ms", action: "captchascene" }, "ms-MY", "ms_MY", undefined],
  [{ language: "constructor" }, "en-US", "en", undefined],
  [{ language: "en", humanixLanguage: "__proto__" }, "en-US", "__proto__", "向右滑动验证"],
  [{ language: "th", languageConfig: "x", languageConfigJson: "x" }, "th-TH", "th_TH", "เลื่อนเพื่อยืนยัน"],
])("%j: page row %s, widget locale %s", (config, tag, locale, prompt) => {
  const { languageConfig, humanixLanguage, humanixLanguageCont } = choose(config);
  expect([languageConfig, humanixLanguage, humanixLanguageCont?.SLIDE]).toEqual([rows[tag], locale, prompt]);
});

test("a pure notice follows the widget locale", () => {
  window._custom_config_ = { pureDenyWait: true };
  expect(choose({ humanixLanguage: "ru_RU" }).languageConfig).toEqual(rows["ru-RU"]);
});

test("a page that asks for the browser's language gets English with that language's prompt", () => {
  vi.spyOn(navigator, "language", "get").mockReturnValue("th-TH");
  expect(choose({ isCaptchaLanguageI18n: true })).toMatchObject({
    humanixLanguage: "th-th",
    humanixLanguageCont: { SLIDE: "โปรดเลื่อนเพื่อยืนยัน", SUCCESS: "Verified" },
  });
});

test("configured entries change one text; configured rows replace a row, and stay", () => {
  const entry = { "feedback-link": "Help" };
  expect(choose({ language: "zh", languageConfig: entry }).languageConfig).toEqual({ ...rows.zh, ...entry });
  choose({ languageConfigJson: { "en-US": entry } });
  expect(choose({ language: "en-GB" }).languageConfig).toEqual(entry);
});
