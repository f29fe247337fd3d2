/*
 * Answers which promoter of the app a visitor gets, as a named bucket with its settings.
 * `chooseStrategy` checks the query, takes the wanted name from the `drainage_bucket` cookie or
 * else from the page id, and looks it up in the table that `strategies` builds for the request's
 * language. Name and settings go back merged in one JSON object.
 */
import { b2bAppIcon } from "../../../src/shared/settings/b2b.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { corsHeaders, json, type ServiceRequest } from "../../server/api.ts";

const sheetTexts = {
  en: { content: "Compare suppliers, chat in real time and follow your orders, wherever you are." },
  ar: {
    titleContent: "تطبيق Tradelyn",
    content: "قارن بين المورّدين وتحدّث معهم مباشرة وتابع طلباتك أينما كنت.",
    buttonContent: "تثبيت",
  },
};

const library = (dialog: object = {}) => ({
  enabled: true,
  wap_force_dialog: { enabled: true, ...dialog },
  wap_cornerbanner: { enabled: true },
  wap_bottom_banner: { enabled: true },
});

const strategies = (language = "") => ({
  control: { enabled: false },
  footer: { enabled: false },
  library: library(),
  library_weak: library({ level: "WEAK" }),
  library_sheet: library({
    level: "MEDIUM",
    appIcon: b2bAppIcon,
    iconList: [1, 2, 3, 4].map((number) => imageUrl("tradelyn", `screen-${number}`)),
    ...sheetTexts[language === "ar_SA" ? "ar" : "en"],
  }),
});

const homePage = "a2706.8172434";

/** Decides who promotes the app. The footer and the library both ask, and get the same bucket. */
export function chooseStrategy(request: ServiceRequest) {
  const { query, cookies } = request;
  const headers = corsHeaders(request);
  if (!/^\w+\.[\w-]+$/.test(query.spm_id ?? "") || query.cna === undefined) {
    return json({ message: "spm_id and cna are required" }, { status: 400, headers });
  }
  const wanted = cookies.drainage_bucket ?? (query.spm_id === homePage ? "footer" : "library");
  // Searching the table's own entries keeps a cookie such as `constructor` from hitting an
  // inherited property. A name that isn't in the table leaves `data` without bucket name and
  // settings.
  const [bucketName, strategy] =
    Object.entries(strategies(query.language)).find(([name]) => name === wanted) ?? [];
  return json({ data: { bucketName, ...strategy } }, { headers });
}
