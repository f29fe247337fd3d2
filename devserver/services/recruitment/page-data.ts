// What the site's editors have entered, for each edition of the home.
import { builtInForm, builtInHome, recruitmentModules } from "../../../src/merchant/api.ts";
import type { PageDocument } from "../../../src/pagedata/api.ts";
import {
  pageUrlCodeMap,
  recruitmentHost,
  recruitmentPagesPath,
} from "../../../src/shared/settings/merchant.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";

/**
 * The values stay unknown, so the compiler won't notice a misspelt key inside a module's data.
 * Compare new keys with the built-in content.
 */
type ModuleData = Record<string, unknown>;

/**
 * One version of the home page, as describeHome takes it. The footer may be left out, and
 * describeHome then sends an empty object for it.
 */
export interface Edition {
  title: string;
  home: ModuleData;
  intentionForm: ModuleData;
  footer?: ModuleData;
}

const image = (name: string) => imageUrl("recruitment", name);
const titled = (...titles: string[]) => titles.map((title) => ({ title }));
/**
 * The URL has no protocol and so takes that of the page it stands on. The language picks the table
 * of page codes and also goes into the query, where showInnerPage in service.ts reads it to search
 * the same table. If the two differed, the code might not be found.
 */
const pageUrl = (language: "zh" | "en", page: keyof typeof pageUrlCodeMap.zh) =>
  `//${recruitmentHost}${recruitmentPagesPath}${pageUrlCodeMap[language][page]}?zvh_biz=lmr&lang=${language}`;
/**
 * The image names end in the language, as in campaign-zh, so a further language needs its own two
 * posters in drawings.ts.
 */
const slides = (language: "zh" | "en") => [
  { url: image(`campaign-${language}`), link: pageUrl(language, "GROW") },
  { url: image(`warehouse-${language}`), link: "" },
];

/**
 * The editions reuse these built-in sections where they have nothing of their own to say, so a
 * change to the built-in content shows up in them too.
 */
const { area1, area3, area4, area5, area6 } = builtInHome;

/**
 * In area1 the built-in fields are spread first, so that the title and the slides after them win.
 */
export const chinese: Edition = {
  title: "Lumeria Global 招商",
  home: {
    area1: { ...area1, title: "把好品牌，带给中国消费者", h5SwiperList: slides("zh") },
    area3,
    area4,
    area5,
    area6,
  },
  intentionForm: builtInForm,
};

const useBuildIn = { buildIn: true };

/**
 * The shorthand nests the flag, so home becomes { useBuildIn: { buildIn: true } } and no section's
 * content is sent.
 */
export const builtIn: Edition = { title: chinese.title, home: { useBuildIn }, intentionForm: { useBuildIn } };

/**
 * Each row starts with a page key, followed by the mode's name and five more texts. PLATFORM leads
 * to the image mode-platform and to that page's URL, and the constant assertion keeps the keys
 * literal so that pageUrl accepts them. The row order also numbers the radio labels in area5: the
 * third row's name, "Ministore", becomes inputRadio3.
 */
const englishModes = [
  [
    "PLATFORM",
    "Flagship Store",
    "Run your own store and meet your shoppers.",
    "Your prices, your plans",
    "Members who stay yours",
    "For established brands",
    "With a team or partner in China",
  ],
  [
    "STRAIGHT",
    "Direct Import",
    "You supply; we sell, ship and serve.",
    "No local team needed",
    "Steady settlement",
    "For hero products",
    "One buyer looks after you",
  ],
  [
    "BRAND",
    "Ministore",
    "A home for your brand inside our store.",
    "Quick to open",
    "Shares our traffic",
    "For growing brands",
    "Upgrade whenever you like",
  ],
  [
    "ABROAD",
    "Overseas Fulfillment",
    "Stock a warehouse near you.",
    "Start with a few units",
    "Test new products",
    "For a first step",
    "We ship each order to China",
  ],
] as const;

/**
 * Two runs of four steps, each starting with "Apply". A row is laid over the built-in step at the
 * same index, which supplies the remaining fields, so the order has to match the built-in list. A
 * row past that list's end would have only its title and subtitle.
 */
const englishSteps = [
  ["Apply", "Tell us of your brand##Upload documents"],
  ["Qualify", "Brand review##About 7 working days"],
  ["Open your store", "Sign the agreement##Set up payments"],
  ["Go live", "List your products##Start selling"],
  ["Apply", "Tell us of your brand##Send a product list"],
  ["Meet our buyer", "Choose products##Agree on prices"],
  ["Deliver", "Sign the contract##Ship to our warehouse"],
  ["Go on sale", "We run the store##You are paid on time"],
];

/**
 * Sections area1, area3 and area5 are written out in full and inherit nothing, while area4 and
 * area6 draw on the built-in ones. Spreading is shallow, so consult and formFooter are each spread
 * again inside the form: without that, the few texts given here would replace the whole object and
 * drop its other fields.
 */
export const english: Edition = {
  title: "Sell on Lumeria Global",
  home: {
    area1: {
      title: "Your brand's first stop in China",
      h5_subList: titled("Open to all", "Low threshold", "One application", "Live in 30 days"),
      h5SwiperList: slides("en"),
      sec_title_1: "China's largest platform for cross-border imports",
      sec_subtitle: "Store, logistics and marketing: one way in for overseas brands",
      sec_title_2: "Grow with the world's brands",
      data: [
        { number: "100", rightText: "M+", title: "Active shoppers a year" },
        { number: "39000", rightText: "+", title: "Overseas brands" },
        { number: "90", rightText: "+", title: "Countries and regions" },
      ],
    },
    area3: {
      title: "Solutions",
      subTitle: "End-to-end support at every stage of your brand",
      data: englishModes.map(([page, text1, text2, text3, text4, text5, text6]) => ({
        url: image(`mode-${page.toLowerCase()}`),
        href: pageUrl("en", page),
        ...{ text1, text2, text3, text4, text5, text6, text7_h5: "Learn more" },
      })),
      title5One: "They have found",
      title5Two: "their shoppers here",
      subTitle5One: "From a first order to the top of a category,",
      subTitle5Two: "in the merchants' own words",
    },
    area4: {
      title: "Four easy steps",
      subTitle: titled("Flagship Store", "Direct Import"),
      data_mo: englishSteps.map(([title, subTitle], index) => ({ ...area4.data_mo[index], title, subTitle })),
      hrefText: "Learn more",
      href: area4.href,
    },
    area5: {
      title: "Find out more",
      leftTitle: "Check requirements and fees",
      redioLabel: "Which solution interests you?",
      ...Object.fromEntries(englishModes.map(([, name], index) => [`inputRadio${index + 1}`, name])),
      select: "Check now",
    },
    area6: {
      ...area6,
      sixTitle: "Knowledge Center",
      sixSubTitle: "Trends, policies and know-how for the Chinese market",
      oneText: "Trends and Policies",
      twoText: "Cross-Border Support",
      threeText: "Merchant Growth",
    },
  },
  intentionForm: {
    ...builtInForm,
    popupButton: { txt: "Apply" },
    consult: { ...builtInForm.consult, txt: "Q&A" },
    formHeader: {
      title: "Tell us about your brand",
      subTitle: "An adviser will contact you within 1–2 working days",
    },
    formContent: {
      people: "Contact",
      phone: "Mobile",
      email: "E-mail",
      brandName: "Brand",
      brandCountry: "Origin",
      mainCategory: "Category",
    },
    formFooter: {
      ...builtInForm.formFooter,
      title: "Start your cross-border journey",
      subTitle: "By submitting you agree to",
      linkOneText: "(1) the Personal Information Statement",
      linkTwoText: "and (2) the Recruitment Channel Rules",
    },
  },
};

/**
 * Turns an edition into the document of a component page. The module list is derived from the keys
 * of the data, so a module can't be listed without data or the other way round.
 */
export function describeHome({ title, home, intentionForm, footer = {} }: Edition): PageDocument {
  // The order of these keys is the order of the modules in the document. A new key also needs an
  // entry in recruitmentModules, which supplies its full name.
  const data = { navigation: {}, home, intentionForm, footer };
  // Object.keys returns plain strings. The cast holds because the object was built just above with
  // exactly these keys, and it allows the lookup by name below.
  const names = Object.keys(data) as (keyof typeof data)[];
  return {
    pageInfo: { title, spma: "a2231", spmb: "recruit", customConfig: { nosmb: "true" } },
    modules: names.map((name) => ({ uuid: name, name, fullName: recruitmentModules[name] })),
    data,
  };
}
