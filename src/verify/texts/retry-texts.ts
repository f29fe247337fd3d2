// Apart from the page texts, whose table host pages know key by key.

const english = "Try again";

const translations: Record<string, string> = {
  zh: "重试",
  "zh-tw": "重試",
  tw: "重試",
  th: "ลองอีกครั้ง",
  vi: "Thử lại",
  id: "Coba lagi",
  in: "Coba lagi",
  ms: "Cuba lagi",
  ne: "फेरि प्रयास गर्नुहोस्",
  bn: "আবার চেষ্টা করুন",
  si: "නැවත උත්සාහ කරන්න",
  my: "ထပ်ကြိုးစားပါ",
};

/** For the language tag of the text above it. */
export function retryText(tag: string) {
  const [language = ""] = tag.toLowerCase().split("-");
  return translations[tag.toLowerCase()] ?? translations[language] ?? english;
}
