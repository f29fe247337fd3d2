/*
 * Settles the visitor's language and locale together with the list of languages the page offers.
 * The wish comes from the configuration on the newer console and from a cookie elsewhere, and is
 * then checked against that list.
 */
import { globalsByName } from "../../../shared/runtime";
import { asArray, hasOwn, valueAt } from "../../../shared/values/objects";
import type { ConsoleConfig } from "./config";
import { getConsoleCookie } from "./cookies";

const locales: Record<string, string> = {
  en: "en-US",
  zh: "zh-CN",
  "zh-TW": "zh-TW",
  ja: "ja-JP",
  ko: "ko-KR",
  fr: "fr-FR",
  de: "de-DE",
};

const isSupported = (language: string) => hasOwn(locales, language);
const withLocale = (LANGUAGE: string) => ({ LANGUAGE, LOCALE: locales[LANGUAGE] });

/** The visitor's language if the page offers it, else the nearest that it does. */
export function readLanguage(config: ConsoleConfig) {
  const LANGUAGES = offeredLanguages();
  const chosen = getConsoleCookie("nimbrel_lang");
  const wanted = config.ONE
    ? { LANGUAGE: config.LANG, LOCALE: config.LOCALE }
    : withLocale(isSupported(chosen) ? chosen : "zh");
  // Both fallbacks, "zh" and "en", are in every offered list, so the result is too.
  const current = LANGUAGES.includes(wanted.LANGUAGE)
    ? wanted
    : withLocale(wanted.LANGUAGE === "zh-TW" ? "zh" : "en");
  return { ...current, LANGUAGES };
}

function offeredLanguages() {
  const { CONSOLE_BASE_SETTINGS, viewframeSetting } = globalsByName;
  const listed = asArray(
    valueAt(CONSOLE_BASE_SETTINGS, "LANGUAGES") || valueAt(viewframeSetting, "languages"),
  );
  // The set removes repeats: a page listing "en" and "ko" offers en, zh, ko. "zh-TW" and "ja" are
  // added only when nothing is listed.
  return [
    ...new Set(["en", "zh", ...(listed.length ? listed.map(String).filter(isSupported) : ["zh-TW", "ja"])]),
  ];
}
