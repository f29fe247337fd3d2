/*
 * Holds the content of the quality alliance's page and wraps it into a page document with a single
 * module. Pictures are named after the entries of `allianceDrawings`, and links lead to the
 * service list, filtered by category. The service list reads its entries from the same data, so a
 * changed card shows in both places.
 */
import { allianceModule } from "../../../src/merchant/api.ts";
import type { PageDocument } from "../../../src/pagedata/api.ts";
import {
  merchantVideoHost,
  serviceCategories,
  serviceMarketHost,
} from "../../../src/shared/settings/merchant.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { members } from "./members.ts";

/**
 * The name has to be a key of `allianceDrawings`, whose route serves the group "alliance".
 */
const image = (name: string) => imageUrl("alliance", name);
/**
 * The category has to stay at the end of the URL, because `listServices` finds a category's cards
 * by how their URLs end.
 */
const listUrl = (category: string) => `//${serviceMarketHost}/ser/list.htm?cat_map_id=${category}`;
const { service1, service2, service3, service4 } = serviceCategories;

/**
 * `types` is passed on as given, and the cards below use both 2 and "2".
 */
const card = (types: number | string, motif: string, category: string, title: string, desc: string) => ({
  types,
  pic: image(motif),
  title,
  desc,
  url: listUrl(category),
});

export const siteData = {
  banner: [
    { pic: image("banner-1"), text1: "品质联盟", text2: "守护每一件进口好物", url: listUrl(service3) },
    { pic: image("banner-2"), text1: "源头审验", text2: "把关从海外工厂开始", url: listUrl(service2) },
    { pic: image("banner-3"), text1: "专业检测", text2: "十三家机构，一个标准", url: listUrl(service1) },
  ],
  videoList: [1, 2, 3].map((number) => ({
    pic: image(`cover-${number}`),
    src: `//${merchantVideoHost}/merchant/case-${number}.webm`,
  })),
  quality: [
    card(1, "flask", service3, "商品检测", "按中国标准检测成分、安全与功效，报告可直接用于商品上架。"),
    card("2", "tag", service1, "标签审核", "核对中文标签与宣传用语。"),
    card("2", "shield", service3, "正品鉴别", "由专业鉴定师查验真伪。"),
    card(2, "ship", service2, "装运检验", "起运前清点、抽样并封箱。"),
    card(2, "parcel", service2, "仓储审验", "检查温湿度与效期管理。"),
    card(2, "talk", service4, "品质咨询", "解答法规与标准问题。"),
    card(2, "chart", service4, "品质培训", "为团队讲解品控方法。"),
    card(3, "form", service1, "文件审核", "审核企业资质、品牌授权与产品证书，提前发现合规风险。"),
    card(3, "lens", service2, "实地审验", "专家走进海外工厂与仓库，评估生产和质量管理能力。"),
  ],
  partner: members.map(([title, , desc], index) => ({ pic: image(`partner-${index + 1}`), title, desc })),
  erweima: ["联盟公众号", "联盟视频号", "商家服务群"].map((title, index) => ({
    pic: image(`code-${index + 1}`),
    title,
  })),
};

/**
 * The key in `data` matches the module's `uuid` and `name`, so a change to one concerns the
 * others. Other data can be passed in to describe the same page with different content.
 */
export const describeSite = (data: Record<string, unknown> = siteData): PageDocument => ({
  pageInfo: { title: "Lumeria Global 品质联盟", spma: "a1z13", spmb: "quality" },
  modules: [{ uuid: "alliance", name: "alliance", fullName: allianceModule, version: "1.2.5" }],
  data: { alliance: data },
});
