import { asRecord, asString, hasOwn, isPlainObject } from "../../shared/values/objects";
import { isScratchAction } from "../page/action-names";
import { customConfig, type PageConfig, type RenderProps } from "../page/config";
import { environment } from "../page/environment";
import { fallbackWidgetTexts } from "./fallback-widget-texts";
import { createPageTexts, englishTags, type PageTexts } from "./page-texts";
import { createWidgetTexts, englishRefreshHint } from "./widget-texts";

/** The page languages, in lower case, of each widget locale. */
const widgetLocales = {
  cn: ["zh", "zh-cn"],
  tw: ["zh-tw"],
  ru_RU: ["ru", "ru-ru"],
  es_ES: ["es", "es-es"],
  pt_BR: ["pt", "pt-br"],
  fr_FR: ["fr", "fr-fr"],
  in_ID: ["id", "in-id", "id-id"],
  tr_TR: ["tr", "tr-tr"],
  th_TH: ["th", "th-th"],
  it_IT: ["it", "it-it"],
  de_DE: ["de", "de-de"],
  iw_HE: ["he", "iw-he"],
  ja_JP: ["ja", "ja-jp"],
  ko_KR: ["ko", "ko-kr"],
  nl_NL: ["nl", "nl-nl"],
  vi_VN: ["vi", "vi-vn"],
  ar_SA: ["ar", "ar-sa"],
  pl_PL: ["pl", "pl-pl"],
  uk_UA: ["uk", "uk-ua"],
};
/** Only the scratch widget knows these, and has its own texts for them. */
const scratchLocales = { ms_MY: ["ms", "ms-my"], fil_PH: ["fil", "ph", "fil-ph"] };

/** Rows that a configuration brings stay in it for later renders. */
let pageTexts: Record<string, PageTexts> | undefined;

const browserLanguage = () => asString(asRecord(navigator).browserLanguage) || navigator.language || "";

/** A tag can come from the URL, and "constructor" is no language. */
const rowOf = <Row>(table: Record<string, Row>, tag: string) => (hasOwn(table, tag) ? table[tag] : undefined);

const ifPlainObject = <Value>(value: Value) => (isPlainObject(value) ? value : undefined);

export function getI18nProps(config: PageConfig) {
  const configured = ifPlainObject(config.languageConfigJson);
  const table = Object.assign((pageTexts ??= createPageTexts()), configured);
  const english = configured?.["en-US"];
  if (english) for (const tag of englishTags) table[tag] = english;

  const language = asString(config.language) || browserLanguage();
  const pureTag = customConfig().pureDenyWait && asString(config.humanixLanguage).replace("_", "-");
  const row = rowOf(table, pureTag || language) ?? table["en-US"];
  const widget = getHumanixLanguage(language, config);
  return {
    languageConfig: { ...row, ...ifPlainObject(config.languageConfig) },
    languageConfigJson: table,
    language,
    humanixLanguage: widget.language,
    humanixLanguageCont: widget.languageCont,
  };
}

/** The widgets' locale and its texts. */
function getHumanixLanguage(pageLanguage: string, config: PageConfig) {
  if (config.isCaptchaLanguageI18n) return getI18nLanguage();
  const rows = createWidgetTexts();
  const configured = asString(config.humanixLanguage);
  if (configured) return { language: configured, languageCont: rowOf(rows, configured) ?? rows.cn };

  const locales = Object.entries({ ...widgetLocales, ...(isScratchAction(config.action) && scratchLocales) });
  const [language = "en"] = locales.find(([, tags]) => tags.includes(pageLanguage.toLowerCase())) ?? [];
  return { language, languageCont: rowOf(rows, language) };
}

const getI18nLanguage = (language = browserLanguage().toLowerCase()) => ({
  language,
  languageCont: fallbackWidgetTexts(language, environment().isMobile),
});

export const refreshHint = (props: RenderProps) => props.humanixLanguageCont?.SNRQMARK ?? englishRefreshHint;

/** The language that the page frame really is in: many rows have only their pure notices translated. */
export function languageOf({ language, languageConfig, languageConfigJson }: RenderProps) {
  const key = "deny-h5-tips";
  return languageConfig[key] === languageConfigJson?.["en-US"]?.[key] ? "en" : language;
}
