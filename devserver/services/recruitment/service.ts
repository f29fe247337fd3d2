/*
 * Joins the parts of the recruitment site: home pages from the editions, gateway APIs, images and
 * simple pages on the hosts around it. An application arrives through the gateway API and lands in
 * the marketplace's state, from which the listing route reads it back. Inner pages share one
 * handler, which tells them apart by their code.
 */
import { mallActivityHost } from "../../../src/shared/settings/mall.ts";
import {
  caseImageHosts,
  consultHost,
  globalMallRulesHost,
  pagePlatformPreHost,
  pageUrlCodeMap,
  recruitmentHost,
  recruitmentPagesPath,
  sellerServiceHost,
} from "../../../src/shared/settings/merchant.ts";
import { plainPage } from "../../fixtures/plain-page.ts";
import { json, type Service, type ServiceRequest } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { cases, listCases } from "./cases.ts";
import { casePhoto, recruitmentDrawings } from "./drawings.ts";
import { collectIntention, Intentions } from "./intentions.ts";
import { builtIn, chinese, describeHome, english } from "./page-data.ts";

/**
 * The Chinese and the English edition each answer at a short path and at their INDEX page's path.
 * The page codes bring their own leading slash, so none is added here.
 */
const editions = {
  "/": builtIn,
  "/cn": chinese,
  "/en": english,
  [recruitmentPagesPath + pageUrlCodeMap.zh.INDEX]: chinese,
  [recruitmentPagesPath + pageUrlCodeMap.en.INDEX]: english,
};

/**
 * Keyed by product because the photo URLs in cases.ts end in the product's name. The wrapper puts
 * off the drawing until the image is asked for.
 */
const casePhotos = Object.fromEntries(cases.map(({ product }) => [product, () => casePhoto(product)]));

/** The merchant-recruitment site. `/-/intentions` on its host lists what was submitted. */
export const service: Service = {
  dataPages: Object.entries(editions).map(([path, edition]) => ({
    host: recruitmentHost,
    path,
    pageKind: "component",
    describe: () => describeHome(edition),
  })),
  gatewayApis: [
    { name: "gatx.lmg.seller.core.portal.first.list", handle: listCases },
    { name: "gatx.dizavuziz.seller.collect.create", handle: collectIntention },
  ],
  routes: [
    imageRoute("recruitment", recruitmentDrawings),
    { ...imageRoute("cases", casePhotos), host: caseImageHosts.portal },
    {
      host: recruitmentHost,
      path: "/-/intentions",
      // The values are spread into an array because JSON.stringify would turn a bare iterator into
      // {}.
      handle: (_, marketplace) => json([...marketplace.state(Intentions).values()]),
    },
    {
      host: [recruitmentHost, pagePlatformPreHost],
      path: `${recruitmentPagesPath}/:code`,
      handle: showInnerPage,
    },
    {
      host: [sellerServiceHost, `pre-${sellerServiceHost}`],
      path: "/import_merchants_helper",
      handle: ({ query }) => plainPage("入驻指南", `合作模式：${query.type ?? "全部"}`),
    },
    { host: consultHost, path: "/merchants", handle: () => plainPage("入驻咨询", "您好，我是商家助手。") },
    {
      host: globalMallRulesHost,
      path: "/rule/:name",
      handle: ({ params }) => plainPage("规则中心", params.name ?? ""),
    },
    {
      host: mallActivityHost,
      path: "/wow/z/import/lmg-vyxa-nohead/rzlc",
      handle: () => plainPage("旗舰店入驻流程"),
    },
  ],
};

/** The site's other pages are made on the page platform, of other teams' modules. */
function showInnerPage({ params, query }: ServiceRequest) {
  const language = query.lang === "en" ? "en" : "zh";
  // The empty array lets the destructuring give undefined when no code matches, instead of
  // throwing.
  const [name] =
    Object.entries(pageUrlCodeMap[language]).find(([, code]) => code === `/${params.code}`) ?? [];
  if (name !== "POLICY_DETAIL") return name ? plainPage(`Lumeria Global · ${name}`) : undefined;
  // With lang=en and id=102 this finds the pair that starts with "Green Hill: top ten in 90 days".
  // An unknown id gives undefined, which the handler then returns.
  const story = cases.find(({ id }) => id === query.id)?.[language];
  return story && plainPage(story[0], story[1]);
}
