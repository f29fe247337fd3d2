/*
 * Holds the goods and the wording of the business site in English and Arabic. Each compact row
 * becomes a product whose id and path are derived from its position and image name. Pages pick
 * their wording from `siteTexts` by language, and a product's name by the same key, so both must
 * offer the same languages.
 */
import type { GoodsImageName } from "../../fixtures/images/goods.ts";

/**
 * The price is a ready-made range, shown as it stands after a dollar sign; the smallest order is a
 * number of kilograms.
 */
type Row = [image: GoodsImageName, en: string, ar: string, price: string, minOrderKg: number];

/**
 * The order matters: ids count up from the first row, and the deals page shows the third to the
 * sixth. Add new goods at the end to keep the existing ids and links.
 */
const rows: Row[] = [
  ["orange", "Navel oranges, export grade", "برتقال أبو سرة للتصدير", "0.62 – 0.85", 5000],
  ["green-tea", "Hand-roasted green tea", "شاي أخضر محمّص يدويًا", "14.50 – 21.00", 50],
  ["coffee", "Arabica coffee beans", "حبوب قهوة أرابيكا", "6.80 – 8.40", 300],
  ["honey", "Raw mountain honey", "عسل جبلي خام", "4.20 – 5.90", 200],
  ["walnuts", "Thin-shell walnuts", "جوز رقيق القشرة", "2.10 – 2.75", 1000],
  ["black-tea", "Smoked black tea", "شاي أسود مدخّن", "9.30 – 13.00", 50],
  ["dates", "Sun-dried red dates", "عنّاب مجفف بالشمس", "1.90 – 2.60", 500],
  ["tea-cake", "Aged pressed tea cakes", "أقراص شاي معتّق", "18.00 – 32.00", 20],
];

export const products = rows.map(([image, en, ar, price, minOrderKg], index) => {
  // The third row, coffee, has index 2 and so gets id 1600103 and the path
  // `/product/1600103/coffee.html`. The id is a string, because it is compared with a part of the
  // URL.
  const id = String(1600101 + index);
  return { id, path: `/product/${id}/${image}.html`, image, name: { en, ar }, price, minOrderKg };
});

export type Product = (typeof products)[number];

const en = {
  home: "Home",
  deals: "Deals",
  messages: "Messages",
  search: "Search",
  searchLabel: "What are you sourcing?",
  guest: "Welcome",
  hero: "Buy wholesale, straight from the growers",
  heroText: "Compare verified suppliers and order in the quantity that suits you.",
  getApp: "Get the app",
  recommended: "Recommended for your business",
  results: "Results for",
  noResults: "No supplier offers that yet. These products are in demand:",
  minOrder: "Min. order",
  kg: "kg",
  supplier: "Green Valley Trading · verified for 8 years",
  chat: "Chat now",
  order: "Order in the app",
  dealsTitle: "Harvest deals",
  dealsText: "This season's crop at early-order prices.",
  notify: "Notify me of replies",
  notifyDone: "Notifications are on",
  notifyFailed: "That didn't work. Try again",
  conversations: [
    ["Green Valley Trading", "We can ship 5,000 kg on Monday. Shall I send the invoice?"],
    ["Misty Peak Tea", "Your samples are on their way."],
    ["Highland Coffee", "The new harvest's price list is ready."],
  ],
};

/**
 * Typed after the English texts, so a key that is missing here fails the type check. The number of
 * conversations isn't checked that way.
 */
const ar: typeof en = {
  home: "الرئيسية",
  deals: "العروض",
  messages: "الرسائل",
  search: "بحث",
  searchLabel: "عمّ تبحث؟",
  guest: "مرحبًا",
  hero: "اشترِ بالجملة من المزارعين مباشرة",
  heroText: "قارن بين مورّدين موثّقين واطلب الكمية التي تناسبك.",
  getApp: "حمّل التطبيق",
  recommended: "مقترحات لنشاطك التجاري",
  results: "نتائج البحث عن",
  noResults: "لا يوجد مورّد لهذا المنتج بعد. هذه المنتجات مطلوبة:",
  minOrder: "أقل كمية",
  kg: "كغ",
  supplier: "الوادي الأخضر للتجارة · موثّق منذ 8 سنوات",
  chat: "تحدّث الآن",
  order: "اطلب في التطبيق",
  dealsTitle: "عروض الحصاد",
  dealsText: "محصول هذا الموسم بأسعار الطلب المبكر.",
  notify: "نبّهني عند وصول رد",
  notifyDone: "الإشعارات مفعّلة",
  notifyFailed: "لم ينجح ذلك. حاول مجددًا",
  conversations: [
    ["الوادي الأخضر للتجارة", "يمكننا شحن 5000 كغ يوم الاثنين. هل أرسل الفاتورة؟"],
    ["شاي القمة", "عيّناتك في الطريق إليك."],
    ["قهوة المرتفعات", "قائمة أسعار المحصول الجديد جاهزة."],
  ],
};

/** The site's own texts, in two languages. Footer and library bring theirs in twenty. */
export const siteTexts = { en, ar };
