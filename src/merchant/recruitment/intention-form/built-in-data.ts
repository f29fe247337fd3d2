/*
 * Holds the intention form's texts, links and options that readFormSettings uses where the
 * module's data has none. The text groups also set which keys count: textsOver loops over the keys
 * found here, so a text missing from its group is not read from the data either.
 */
import { consultHost, conversionCode, globalMallRulesHost } from "../../../shared/settings/merchant";
import { brandOrigins } from "./brand-origins";

/**
 * Origin values are derived from their labels, with every space replaced: New Zealand would give
 * origin_New_Zealand. Rewording a label therefore changes the option's value too.
 */
export const builtInForm = {
  $attr: { hidden: false },
  $theme: { themeColor: "#eee" },
  popupButton: { txt: "意向提交" },
  consult: { txt: "入驻咨询", consultLink: `//${consultHost}/merchants` },
  formHeader: { title: "提交入驻意向", subTitle: "填写信息，1-2个工作日内，将有专属顾问与您联系" },
  SEMCodeTrack: { useSemConfig: true, semConfigCode: conversionCode },
  formContent: {
    phone: "手机",
    people: "联系人",
    email: "邮箱",
    brandName: "品牌",
    brandCountry: "品牌来源地",
    mainCategory: "主营行业",
  },
  formFooter: {
    title: "开启您的跨境电商之旅",
    subTitle: "提交上述信息即表明您确认同意",
    linkOneText: "(1)Lumeria Global个人信息收集声明",
    linkOne: `//${globalMallRulesHost}/rule/personal-information.htm`,
    linkTwoText: "以及 (2) Lumeria Global招商频道规则",
    linkTwo: `//${globalMallRulesHost}/rule/recruitment-channel.pdf`,
    toast: "提交成功！",
  },
  mainIndustryList: [
    { label: "3C 数码家电", value: "cate_3c" },
    { label: "Cosmetics 美妆", value: "cate_cosmetics" },
    { label: "Fashion 服饰服装", value: "cate_fashion" },
    { label: "Food 大食品", value: "cate_food" },
    { label: "Health 医药保健", value: "cate_health" },
    { label: "Home 大家居", value: "cate_home" },
    { label: "Mother&Baby 母婴", value: "cate_mb" },
    { label: "Personal Care 个护家清", value: "cate_personalcare" },
    { label: "Pet 宠物", value: "cate_pet" },
  ],
  brand_origin: brandOrigins.map((label) => ({ label, value: `origin_${label.replace(/ /g, "_")}` })),
};
