/*
 * Describes the development page as the page platform would: its modules in order, then title,
 * keywords and settings. The module numbers are the keys under which the development data keeps
 * each module's content.
 */
import { siteUrl } from "../urls";

/**
 * Position matters, not the number: 10004 comes before 10003, and the ids below count by index.
 */
const modules = [
  ["10000", "nav"],
  ["10001", "slogan"],
  ["10002", "banner"],
  ["10004", "superProduct"],
  ["10003", "intro"],
  ["10006", "security"],
  ["10005", "footer"],
] as const;

const title = "Chimeo - 让协作自然发生";

/**
 * For "superProduct", at index 3, `componentId` is 4103 and `componentVersionId` is 52303.
 * Inserting a module shifts both for all that follow.
 */
export const developmentSchema = () => ({
  components: modules.map(([uuid, module], index) => {
    const name = `hippalon-project--chimeo-mobile-official-page--${module}`;
    return {
      uuid,
      name,
      fullName: `@orvq/${name}`,
      version: "0.0.14",
      componentId: 4100 + index,
      componentVersionId: 52_300 + index,
      settings: {},
      limitConfig: {},
      hidden: "false",
    };
  }),
  schemaVersion: "6f1c2a7e-3b58-4d09-9c41-e2a8b07d5f13",
  id: 318_204,
  name: title,
  title,
  keywords: "Chimeo,协同办公,即时沟通,视频会议",
  description: "沟通,会议,文档,审批,一个应用就够了",
  spma: "a213l2",
  spmb: "20038921",
  path: "/chimeo/default/mobilev2-home",
  terminal: "mobile",
  pageType: 10,
  mobileNative: 2,
  templateId: 0,
  activityId: 0,
  createPlatform: "mosaiko",
  offlineTime: "2122-09-10 15:32:57",
  offlineUrl: siteUrl("/"),
  seaConfig: "",
  style: "<style></style>",
});
