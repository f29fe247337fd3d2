import { asString, valueAt } from "../../shared/values/objects";
import { visitorInfo } from "./visitor-info";

/** "iw" and "in" are the older codes of Hebrew and Indonesian, which the site's cookies still use. */
type Locale =
  | "en_US"
  | "it_IT"
  | "ru_RU"
  | "pl_PL"
  | "tr_TR"
  | "hi_IN"
  | "vi_VN"
  | "iw_IL"
  | "th_TH"
  | "fr_FR"
  | "ja_JP"
  | "in_ID"
  | "de_DE"
  | "ar_SA"
  | "zh_TW"
  | "ko_KR"
  | "es_ES"
  | "zh_CN"
  | "nl_NL"
  | "pt_PT";

export type Translations = Record<Locale, string>;
export type TextTable = Record<string, Partial<Translations>>;

export const openTextKey = "msite-cross-wap-forcebanner-open-new";
export const invitationTextKey = "msite-cross-wap-forcebanner-new";
export const defaultInvitation = "Continue in Tradelyn App";

/** The text in the visitor's language; else the fallback; else the key. */
export const localized = (table: TextTable, key: string, fallback?: string) =>
  asString(valueAt(table, key, visitorInfo.getLanguage())) || fallback || key;
