// What the home shows when its editors switch to the built-in configuration. In each area the keys of the
// desktop site come first, then those that only the phone sections read.
import { hotline, merchantVideoHost, sellerServiceHost } from "../../../shared/settings/merchant";
import { image, type PageName, pageUrl } from "../site";

/**
 * Links to the Chinese pages. Entries that lead to English ones call pageUrl with "en" themselves.
 */
const page = (name: PageName) => pageUrl(name, "zh");
/**
 * titled("全面开放", "超低门槛") gives [{ title: "全面开放" }, { title: "超低门槛" }], the list shape that the
 * sections read with readEntries and the key "title".
 */
const titled = (...titles: string[]) => titles.map((title) => ({ title }));
/**
 * Without a scheme, the URL takes that of the page showing it. ModeChooser builds the same path
 * itself, adding the type and, on pre-release, a host prefix, so a changed path must be changed
 * there too.
 */
const guideUrl = `//${sellerServiceHost}/import_merchants_helper`;
const filmUrl = `//${merchantVideoHost}/merchant/introduction.webm`;

/**
 * One record per cooperation mode, used twice below: area3 turns each into a card and area5 takes
 * the names by index. ModeChooser pairs inputRadio1 to inputRadio4 with platform, straight, brand
 * and abroad, so reordering these records would put a name beside another mode's value. The "as
 * const" keeps page a literal type, which page() needs as a PageName; its lower case also names
 * the card image, as in mode-platform for PLATFORM.
 */
const modes = [
  {
    name: "平台开店",
    page: "PLATFORM",
    about: "品牌自主经营旗舰店，直接面对中国消费者",
    aboutInEnglish: "",
    strengths: ["自主定价，自主运营", "沉淀品牌会员"],
    note: ["适合成熟品牌", "已有中国运营团队或伙伴"],
  },
  {
    name: "官方直营",
    page: "STRAIGHT",
    about: "品牌供货，平台负责销售、物流与售后",
    aboutInEnglish: "You supply the goods; we sell, ship and serve.",
    strengths: ["无需本地团队", "官方采购，稳定结算"],
    note: ["适合有明星单品的品牌", "由官方买手一对一对接"],
  },
  {
    name: "直营品牌站",
    page: "BRAND",
    about: "在直营店内拥有自己的品牌阵地",
    aboutInEnglish: "A home for your brand inside our own store.",
    strengths: ["轻量开站，快速上新", "共享直营流量"],
    note: ["适合成长中的品牌", "可平滑升级为旗舰店"],
  },
  {
    name: "海外直购",
    page: "ABROAD",
    about: "商品入海外仓，出单后直邮中国",
    aboutInEnglish: "Stock a warehouse near you; we ship each order to China.",
    strengths: ["就近入仓，小批量起步", "低成本测试新品"],
    note: ["适合初次进入中国的品牌", "一件也能发"],
  },
] as const;

/**
 * There must be as many steps here as OnboardingSteps puts on a page, four. data_mo joins this
 * list with supplySteps and the section cuts the result into fours, so a fifth step would slip
 * onto the second page, under the heading 直营模式.
 */
const steps = [
  { title: "提交资料", subTitleOne: "填写品牌信息", subTitleTwo: "上传企业资质" },
  { title: "资格申请", subTitleOne: "品牌评估", subTitleTwo: "约7个工作日" },
  { title: "开通店铺", subTitleOne: "签署协议", subTitleTwo: "开通收款账户" },
  { title: "店铺上线", subTitleOne: "发布商品", subTitleTwo: "开始销售" },
];

/**
 * The second page of the phone's steps. Its images are picked by position modulo steps.length, so
 * its first entry, at index 4, gets step-1 and badge-1 again.
 */
const supplySteps = [
  { title: "提交资料", subTitleOne: "填写品牌信息", subTitleTwo: "提供商品清单" },
  { title: "买手选品", subTitleOne: "评估商品", subTitleTwo: "商定供货价" },
  { title: "签约入仓", subTitleOne: "签署供货协议", subTitleTwo: "商品送达仓库" },
  { title: "商品开售", subTitleOne: "官方运营", subTitleTwo: "按期结算" },
];

/**
 * area7 reads each row by position, as title, bTitle and bsubTitle, and gives the rows the same
 * film, flag and logo.
 */
const stories = [
  ["Green Hill", "Emma Clarke", "Founder"],
  ["Morning Milk", "Lars Jansen", "Head of Export"],
  ["Nut House", "Sofia Rossi", "Brand Director"],
];

/**
 * area8 repeats one logo and link this many times, with a separate object for each.
 */
const logoWallSize = 35;

/**
 * The object is built once, when the module loads, so the constants above must come before it. The
 * phone sections count on some lengths here: four titles in h5_subList and three figures in
 * area1.data fill the places that HomeBanner draws. area3 feeds two sections, its cards
 * CooperationModes and its title5 and subTitle5 texts SuccessCases. In area4, subTitle holds the
 * page headings, while in data_mo it is two lines joined by ##, such as 填写品牌信息##上传企业资质, which
 * StepCard splits again.
 */
export const builtInHome = {
  $attr: { hidden: false },
  $theme: { themeColor: "#eee" },
  navs: [
    {
      title: "首页",
      url: page("INDEX"),
      isActive: true,
      children: ["Home", "Partner Program", "Business Model", "Knowledge Center", "Join Us", "Languages"].map(
        (title) => ({ title, url: pageUrl("INDEX", "en") }),
      ),
    },
    { title: "入驻要求", url: guideUrl },
    { title: "合作", url: page("PLATFORM") },
    { title: "知识中心", url: page("POLICY") },
    { title: "热点咨询", url: page("POLICY_LIST") },
    { title: "立即入驻", url: guideUrl },
    { title: "语言", url: pageUrl("INDEX", "en") },
  ],
  area0: { hotLineText: "招商热线", hotLine: hotline.domestic },
  area1: {
    title: "海外品牌进入中国的第一站",
    joinNow: "立即入住",
    joinNowHref: guideUrl,
    watchVidio: "一键了解",
    watchVidioUrl: filmUrl,
    subTitleOne: titled("全面开放", "超低门槛"),
    subTitleTwo: titled("一步走通", "30天入驻"),

    h5_subList: titled("全面开放", "超低门槛", "一步走通", "30天入驻"),
    sec_title_1: "中国最大的跨境进口零售平台",
    sec_subtitle: "从开店、物流到营销，为海外品牌提供一站式入华方案",
    sec_title_2: "与全球品牌一起成长",
    data: [
      { leftText: "超", number: "1", rightText: "亿", title: "年度活跃消费者" },
      { leftText: "", number: "39000", rightText: "+", title: "海外品牌" },
      { leftText: "", number: "90", rightText: "+", title: "国家和地区" },
    ],
  },
  area2: {
    title: "中国最大的跨境进口零售平台",
    subTitle: "从开店、物流到营销，为海外品牌提供一站式入华方案",
    data: [
      { title: "年度活跃消费者", number: "1亿+" },
      { title: "海外品牌", number: "39000+" },
      { title: "国家和地区", number: "90+" },
    ],
  },
  area3: {
    title: "合作模式",
    subTitle: "无论品牌处在哪个阶段，都有全链路的支持",
    data: modes.map((mode) => ({
      title: mode.name,
      subTitle: mode.aboutInEnglish || mode.about,
      href: page(mode.page),
      btnTxt: "Learn more",

      url: image(`mode-${mode.page.toLowerCase()}`),
      text1: mode.name,
      text2: mode.about,
      text3: mode.strengths[0],
      text4: mode.strengths[1],
      text5: mode.note[0],
      text6: mode.note[1],
      text7_h5: "了解详情",
    })),

    title5One: "他们已经在这里",
    title5Two: "找到了中国消费者",
    subTitle5One: "从第一笔订单到品类领先",
    subTitle5Two: "听听商家自己的故事",
  },
  area4: {
    title: "4步轻松入驻",
    subTitle1: "平台模式",
    subTitle2: "直营模式",
    subTitle3: "直营品牌展模式",
    subTitle4: "海外直购模式",
    url1: image("step-1"),
    url2: image("step-2"),
    url3: image("step-3"),
    url4: image("step-4"),
    data: steps,
    hrefText: "了解更多",
    href: guideUrl,

    subTitle: titled("平台模式", "直营模式"),
    data_mo: [...steps, ...supplySteps].map(({ title, subTitleOne, subTitleTwo }, index) => ({
      img1: image(`step-${(index % steps.length) + 1}`),
      img2: image(`badge-${(index % steps.length) + 1}`),
      title,
      subTitle: `${subTitleOne}##${subTitleTwo}`,
    })),
  },
  area5: {
    title: "了解更多入驻信息",
    leftTitle: "查一下入驻资质及费用",
    selectLabel: "请选择您的主要经营行业:",
    selectData: [
      { label: 1, value: 1 },
      { label: 2, value: 2 },
    ],

    redioLabel: "请选择您感兴趣的合作模式",
    inputRadio1: modes[0].name,
    inputRadio2: modes[1].name,
    inputRadio3: modes[2].name,
    inputRadio4: modes[3].name,
    select: "立即查询",
  },
  area6: {
    title: "开拓你的中国市场",
    titleTwo: `招商热线：${hotline.domestic}`,
    titleThree: "Lumeria Global未授权任何第三方提供付费的入驻服务，请通过官方渠道直接联系我们",
    left: "入住咨询",
    right: "提交意向",

    sixTitle: "知识中心",
    sixSubTitle: "从趋势到方法，读懂中国市场",
    img1_h5: image("trends"),
    oneText: "趋势政策",
    img2_h5: image("logistics"),
    twoText: "跨境支持",
    blist: [{ url1: image("growth") }, { url1: image("academy") }],
    threeText: "商家成长",
  },
  area7: {
    title: "Sharing the Success of International Brands",
    subTitle: "Hear from those who have made the journey",
    data: stories.map(([title, bTitle, bsubTitle]) => ({
      href: filmUrl,
      title,
      flag: image("bullet"),
      logo: image("logo"),
      bTitle,
      bsubTitle,
    })),
  },
  area8: {
    title: "Join the Brands That Sell with Us",
    data: Array.from({ length: logoWallSize }, () => ({ href: page("GROW"), img: image("logo") })),
  },
  area9: {
    title: "All You Need To Know",
    title1: "Knowledge Center",
    title2: "Webinars",
    title3: "Newsfeed",
    href1: page("POLICY"),
    href2: page("GROW"),
    href3: page("POLICY_LIST"),
  },
};
