/*
 * Makes the navigation menu used in development: a list of groups and a flat list of entries that
 * name their group by `key`. The navigation bar joins the two. An entry is either a direct link or
 * a title with child links, whose URLs are counted up from a page name or a device number.
 */
import {
  chimeoHelpHost,
  chimeoMarketHost,
  chimeoOpenPlatformHost,
} from "../../../shared/settings/content-pages";
import { itemHost } from "../../../shared/settings/sites";
import { activityUrl, registrationUrl } from "../urls";
import { withBookkeeping } from "./bookkeeping";

/**
 * The order here is the order of the groups in the menu, since `Object.entries` keeps the order of
 * such keys.
 */
const groups = {
  zzszh: "组织数字化",
  jyszh: "教育数字化",
  znbgyj: "智能办公硬件",
  rmhd: "热门活动",
  jjfa: "解决方案",
  qyfw: "企业服务",
  zcyfw: "支持与服务",
};

type GroupKey = keyof typeof groups;

const firstItemId = 690_100_200_000;

/**
 * Item numbers divisible by 4 also get a `skuId`, so that both forms of link occur. Item 11 gives
 * the id 690100200011 alone; item 12 gives 690100200012 with `skuId=5112`.
 */
export const hardwareUrl = (item: number) =>
  `//${itemHost}/item.htm?id=${firstItemId + item}&spm=a213l2.20038921.0.0${item % 4 ? "" : `&skuId=${5100 + item}`}`;

/** `links` are titles, separated by blanks. */
function listEntry(key: GroupKey, title: string, links: string, urlOf: (index: number) => string) {
  // Splitting at blanks means that a title can't contain one: it would become two links and move
  // the numbers of those after it.
  const children = links.split(" ").map((title, index) => ({ title, href: urlOf(index) }));
  return { key, title, href: "", children };
}

/**
 * Pages are numbered from 1, so the five links of "bureau" lead to `bureau-1` up to `bureau-5`.
 */
const activities = (key: GroupKey, page: string, title: string, links: string) =>
  listEntry(key, title, links, (index) => activityUrl(`${page}-${index + 1}`));

/**
 * Devices count on from `firstItem`. The calls below start ten apart, which leaves room for ten
 * devices in a list before its numbers run into the next one.
 */
const devices = (firstItem: number, title: string, links: string) =>
  listEntry("znbgyj", title, links, (index) => hardwareUrl(firstItem + index));

const linkEntry = (key: GroupKey, title: string, href: string) => ({ key, title, href, children: [] });

/**
 * Groups are mixed on purpose of the flat form: the bar filters by `key`, and the order here
 * matters just within a group.
 */
const entries = () => [
  activities(
    "zzszh",
    "teamwork",
    "沟通协同",
    "即时消息 通讯录 视频会议 电话会议 直播 日程 待办 在线文档 云盘 邮箱 项目",
  ),
  devices(10, "考勤机", "指纹考勤机 人脸考勤机 人脸考勤机Pro 便携考勤机"),
  activities("jjfa", "industry", "按行业", "制造业 零售业 医疗卫生 物流运输 建筑业"),
  activities("jyszh", "school", "学校", "家校通讯录 班级群 在线课堂 作业本 平安校园 校务办公"),
  activities("zzszh", "people", "人事管理", "招聘 入职 考勤 薪酬 绩效 培训"),
  linkEntry("rmhd", "新团队注册礼", registrationUrl),
  devices(20, "门禁", "门禁一体机 智能门锁 访客机"),
  activities("zzszh", "office", "行政办公", "审批 公告 日志 会议室 用车"),
  activities("jjfa", "role", "按角色", "管理者 人事 财务 销售 技术"),
  devices(30, "会议设备", "会议一体机 全向麦克风 会议摄像头"),
  linkEntry("zcyfw", "帮助中心", `//${chimeoHelpHost}/`),
  activities("zzszh", "finance", "财务管理", "报销 发票 差旅 预算 收付款"),
  activities("jyszh", "bureau", "教育局", "区域通讯录 公文流转 数据看板 教师研修 资源共享"),
  devices(40, "网络设备", "办公路由器 无线接入点 交换机"),
  activities("jjfa", "size", "按规模", "初创团队 中小企业 大型集团 连锁门店"),
  linkEntry("qyfw", "应用市场", `//${chimeoMarketHost}/`),
  activities("zzszh", "customers", "客户管理", "客户档案 客户群 销售跟进 服务工单"),
  devices(50, "打印设备", "云打印机 打印盒子"),
  activities("jjfa", "scene", "按场景", "远程办公 外勤管理 供应链协同 安全生产"),
  devices(60, "投屏设备", "无线投屏器"),
  linkEntry("znbgyj", "全部硬件", activityUrl("hardware")),
  linkEntry("jjfa", "开放平台", `//${chimeoOpenPlatformHost}/`),
  linkEntry("zcyfw", "使用手册", `//${chimeoHelpHost}/manual`),
];

/**
 * The entries are numbered first, because the data set of their children is made from `__pos__`.
 * The second entry has 7102, so its first child gets the id 7102001.
 */
export const developmentMenu = () => ({
  topLevelData: withBookkeeping(
    7001,
    Object.entries(groups).map(([key, title]) => ({ key, title, href: "" })),
  ),
  data: withBookkeeping(7002, entries()).map((entry) => ({
    ...entry,
    children: withBookkeeping(7100 + entry.__pos__, entry.children),
  })),
});
