/*
 * Holds the texts that ship with the page, for companies and for schools, with the links, pictures
 * and videos that belong to them. Small helpers turn a short name into the URLs built from it, so
 * the name of a page or picture is written once. The copy is made by functions, so a caller gets
 * new objects and can change them without touching another caller's.
 */
import { chimeoDeveloperUrl, chimeoMarketHost, videoHost } from "../../../shared/settings/content-pages";
import { activityUrl, downloadUrl, imageUrl } from "../urls";

/**
 * The short name yields three URLs: "chat" gives the picture `icon-chat` and the videos
 * `chat-start.mp4` and `chat-loop.mp4`. The tuple type of `details` makes the compiler demand
 * exactly three texts. There is no `href` in the result, and that is what makes `Features` draw an
 * item that unfolds instead of a link.
 */
const videoFeature = (name: string, title: string, desc: string, ...details: [string, string, string]) => {
  const [subTitle, subDesc1, subDesc2] = details;
  const video = (part: string) => `//${videoHost}/chimeo/${name}-${part}.mp4`;
  const icon = imageUrl(`icon-${name}`);
  return { title, desc, icon, subTitle, subDesc1, subDesc2, video1: video("start"), video2: video("loop") };
};

/**
 * Has an `href` and no videos, so `Features` draws it as a link.
 */
const linkFeature = (page: string, title: string, desc: string) => ({ title, desc, href: activityUrl(page) });

/**
 * `page` names both the picture and the activity page, so the two must exist under the same name.
 */
const solution = (page: string, name: string, desc: string) => ({
  name,
  desc,
  img: imageUrl(`solution-${page}`),
  href: activityUrl(page),
});

const hardware = () => ({ title: "智能办公硬件", desc: "软硬一体，开箱即用", image: imageUrl("hardware") });

/**
 * Picture numbers start at 1, not 0: `customerLogos("school", 3)` asks for `school-1`, `school-2`
 * and `school-3`. A `count` above the number of stored pictures gives URLs that lead nowhere.
 */
export const customerLogos = (kind: "company" | "school", count: number) =>
  Array.from({ length: count }, (_, index) => ({ img: imageUrl(`${kind}-${index + 1}`) }));

/**
 * `industryInfo` is a list although it has one item; the development data numbers it like its
 * other lists.
 */
const enterprise = () => ({
  key: "enterprise",
  name: "组织数字化",
  title: "一个应用，装下整个组织",
  desc: "沟通、协同与管理，都在这里完成",
  features: [
    videoFeature(
      "contacts",
      "找人总是靠打听？",
      "组织通讯录",
      "架构一目了然",
      "按部门和职位快速找到同事",
      "入职离职自动同步",
    ),
    videoFeature(
      "chat",
      "消息发出没回音？",
      "即时沟通",
      "已读未读看得见",
      "重要消息一键提醒",
      "工作与生活分开",
    ),
    videoFeature(
      "meeting",
      "异地开会太折腾？",
      "视频会议",
      "随时随地面对面",
      "群聊里一键发起",
      "会后自动生成纪要",
    ),
    videoFeature("docs", "文件版本对不上？", "在线文档", "多人同时编辑", "修改实时保存", "历史版本随时找回"),
    videoFeature(
      "approval",
      "审批签字跑断腿？",
      "智能审批",
      "手机上几秒办完",
      "请假、报销、采购都有模板",
      "进度随时可查",
    ),
    videoFeature(
      "attendance",
      "月底考勤算不清？",
      "考勤打卡",
      "报表自动生成",
      "排班、外勤、加班统一管理",
      "异常及时提醒",
    ),
  ],
  hardware: { ...hardware(), offers: [] },
  services: { title: "专家上门服务", desc: "认证顾问帮你部署和培训" },
  solution: {
    title: "行业解决方案",
    desc: "来自一线的数字化经验",
    list: [
      solution("manufacturing", "制造业", "生产进度与设备状态实时掌握"),
      solution("retail", "零售业", "总部指令直达每一家门店"),
      solution("healthcare", "医疗卫生", "排班、会诊与培训在线完成"),
      solution("logistics", "物流运输", "车辆、司机与运单统一调度"),
    ],
  },
  industryInfo: [{ title: "各行各业都在用", desc: "从三人小店到万人集团", href: activityUrl("cases") }],
  industryList: customerLogos("company", 6),
});

/**
 * The development data compares `key` with "edu" to choose school pictures, so the two places must
 * change together. The last feature is written out because its link goes to the market host, which
 * `linkFeature` can't address.
 */
const education = () => ({
  key: "edu",
  name: "教育数字化",
  title: "让老师专心教，家长更放心",
  desc: "连接教育局、学校与家庭",
  features: [
    linkFeature("school-contacts", "家校通讯录", "班级、老师与家长一一对应"),
    linkFeature("class-groups", "班级群", "通知必达，没有广告打扰"),
    linkFeature("classroom", "在线课堂", "直播、连麦与回放"),
    linkFeature("homework", "作业本", "布置、提交与批改都在线上"),
    linkFeature("campus-safety", "平安校园", "到校离校，家长及时知道"),
    linkFeature("school-office", "校务办公", "排课、调课与审批"),
    { title: "教育应用", desc: "按需开通更多教学工具", href: `//${chimeoMarketHost}/education` },
  ],
  hardware: hardware(),
  services: { title: "校园服务顾问", desc: "从开通到培训全程陪伴" },
  industryInfo: [{ title: "众多学校的选择", desc: "从幼儿园到高校", href: activityUrl("school-cases") }],
  industryList: customerLogos("school", 6),
});

export const securityCopy = () => ({
  title1: "Chimeo正在为组织",
  title2: "信息安全保驾护航",
  img: imageUrl("security"),
  desc1: "ISO 27001:2013信息安全管理体系标准认证",
  desc2: "公安部信息系统三级等级保护认证",
});

/** The page shows `intro` in place of its data's texts. The development data is made from the rest. */
export const builtInCopy = () => ({
  intro: [enterprise(), education()],
  nav: [],
  banner: [],
  slogan: {
    slogan: "让协作自然发生",
    desc1: "沟通、会议、文档与审批",
    desc2: "一个应用就够了",
    download: downloadUrl,
    tip: "基础功能永久免费。支持手机、平板与电脑。",
  },
  superProduct: { hotKey: "新品", hotValue: "Chimeo 冬季发布会" },
  security: securityCopy(),
  programerData: {
    title: "开发者：Chimeo 信息技术有限公司 版本：6.5.0",
    list: ["隐私说明", "权限列表", "ChimeoSDK说明"].map((value) => ({ link: chimeoDeveloperUrl, value })),
  },
});
