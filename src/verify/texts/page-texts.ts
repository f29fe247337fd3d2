import { translatedNotices, translatedRows } from "./page-translations";

type TitleKey = `${"captcha" | "deny" | "wait"}-title`;

/** The tips and the upgrade text may hold "<p>" and "<br/>". */
export type PageTexts = Partial<Record<keyof ReturnType<typeof english> | TitleKey, string>>;

export const englishTags = ["en", "en-SG", "en-GB", "en-PK", "en-MY", "en-VN", "en-TH"];

const aliases: Record<string, string[]> = {
  "en-US": englishTags,
  "zh-CN": ["zh", "zh-cn"],
  "zh-TW": ["tw"],
  "th-TH": ["th"],
  "vi-VN": ["vi"],
  "in-ID": ["id", "id-ID"],
  "ms-MY": ["ms"],
  ne: ["ne-NP"],
  "ar-SA": ["ar"],
  "de-DE": ["de"],
  "es-ES": ["es"],
  "fr-FR": ["fr"],
  "it-IT": ["it"],
  "iw-HE": ["he"],
  "ja-JP": ["ja"],
  "ko-KR": ["ko"],
  "nl-NL": ["nl"],
  "pt-BR": ["pt"],
  "ru-RU": ["ru"],
  "tr-TR": ["tr"],
  "uk-UA": ["uk"],
};

/** What the rows in other languages have in common with the English one. */
const untranslated = (years: string) => ({
  "feedback-code": "Feedback ID",
  "feedback-link": "Click to feedback >",
  "pure-feedback-link": "Feedback",
  "previous-page": "BACK",
  copyright: `© ${years} Orvanta Group. All rights reserved.`,
});

const english = (years: string) => ({
  "captcha-h5-tips": "Sorry, we have detected unusual traffic from your network.",
  "captcha-h5-tips-slider": "Please slide to verify.",
  "wait-h5-tips": "Please try again.",
  "deny-h5-tips": "We have detected unusual traffic from your network, please try again later.",
  "wait-pure-tips": "The server is busy, please try again later",
  "deny-pure-tips": "Unusual traffic detected, please try again later",
  "common-company-name": `Orvanta Group ${years}`,
  "upgrade-text":
    "Oops! The version is too old<p>Your Vendaro app version has expired, please follow the update reminder<br/>or go to the app store to update</p>",
  "close-btn-text": "I see",
  ...untranslated(years),
});

const simplifiedChinese = (years: string): PageTexts => ({
  "captcha-h5-tips": "亲，请拖动下方滑块完成验证<p>通过验证以确保正常访问</p>",
  "captcha-h5-tips-slider": "为保证您的正常访问请进行验证",
  "wait-h5-tips": "亲，网络拥堵<p>请稍后重试</p>",
  "deny-h5-tips": "亲，访问被拒绝<p>请检查是否使用了代理软件或 VPN 哦~</p>",
  "wait-pure-tips": "网络拥堵，请稍后",
  "deny-pure-tips": "访问被拒绝，请稍后",
  "common-company-name": `Orvanta 集团 ${years}`,
  "feedback-code": "错误码",
  "feedback-link": "点我反馈 >",
  "pure-feedback-link": "反馈",
  copyright: `© ${years} Orvanta 集团 版权所有`,
  "captcha-title": "验证码拦截",
  "deny-title": "访问被拒绝",
  "wait-title": "系统正忙",
  "previous-page": "返回上一页",
  "upgrade-text": "哎呀！版本太旧了<p>您的Vendaro app版本已经过期，请关注更新提醒<br/>或去应用商店更新</p>",
  "close-btn-text": "我知道了",
});

const traditionalChinese = (years: string): PageTexts => ({
  "captcha-h5-tips": "親，請拖動下方滑塊完成驗證<p>通過驗證以確保正常訪問</p>",
  "captcha-h5-tips-slider": "為保證您的正常訪問請進行驗證",
  "wait-h5-tips": "系統繁忙，請您稍等片刻，<p> 稍等馬上回來哦</p>",
  "deny-h5-tips": "您的訪問被拒絕<p>請檢查是否使用了代理軟件或 VPN 哦~</p>",
  "wait-pure-tips": "網絡擁堵，請稍後",
  "deny-pure-tips": "訪問被拒絕，請稍後",
  "common-company-name": `Orvanta 集團 ${years}`,
  "feedback-code": "反饋碼",
  "feedback-link": "Click to feedback >",
  "pure-feedback-link": "Feedback",
  copyright: `© ${years} Orvanta 集團 版權所有`,
  "captcha-title": "驗證碼攔截",
  "deny-title": "訪問被拒絕",
  "wait-title": "系統繁忙",
  "previous-page": "返回上一頁",
  "upgrade-text": "哎呀！版本太舊了<p>您的Vendaro app版本已經過期，請關注更新提醒<br/>或去應用商店更新</p>",
  "close-btn-text": "我知道了",
});

/** The page's texts by language tag. Tags are matched exactly, case included. */
export function createPageTexts() {
  const years = `2004-${new Date().getFullYear()}`;
  const table: Record<string, PageTexts> = {
    "en-US": english(years),
    "zh-CN": simplifiedChinese(years),
    "zh-TW": traditionalChinese(years),
  };
  for (const [tag, row] of Object.entries(translatedRows(years)))
    table[tag] = { ...untranslated(years), ...row };
  for (const [tag, row] of Object.entries(translatedNotices)) table[tag] = { ...english(years), ...row };
  for (const [tag, row] of Object.entries(table)) {
    for (const alias of aliases[tag] ?? []) table[alias] = row;
  }
  return table;
}
