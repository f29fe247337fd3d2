import { developerDocsHost } from "../../shared/settings/sites";
import { type PaymentApp, readApp, readAppOrMaps } from "./apps";
import { floodCheck } from "./middlewares/flood-check";
import { robotCheck } from "./middlewares/robot-check";
import { signIn } from "./middlewares/sign-in";
import { trafficLimit } from "./middlewares/traffic-limit";
import { iconOverlay } from "./overlay/icon-overlay";
import type { Overlay } from "./overlay/overlay";
import { sizedOverlay } from "./overlay/sized-overlay";
import { titleBarOverlay } from "./overlay/title-bar-overlay";
import { answerScriptCheck } from "./risk-control/script-check";
import { addRiskSignature } from "./risk-control/signature";
import { waitForSigner } from "./risk-control/signer-gate";
import type { GatewayRequest, GatewayRequestParams, Step } from "./types";

/** What sets one build of the gateway client apart from the others. */
export interface Build {
  /** Sent to the gateway as `jsv`. */
  version: string;
  /** Hosts outside the common ending whose domain has three labels. */
  nationalHosts: RegExp;
  paymentApps: PaymentApp[];
  readApp: typeof readApp;
  /** Pages in a frame send by themselves: all of them, or those that the app container shows. */
  framedPages?: "web" | "containerToWeb";
  /** The app container hears of the page's address. */
  sendsReferer: boolean;
  /** Bridges take `needLogin`, extra headers and names of the page's choice. */
  extendsBridges: boolean;
  /** Reads what pages may set: an error listener, one token renewal at a time, attributes of the token cookie. */
  hasPageHooks: boolean;
  /** Asks visitors to prove that they are people unless a request forbids it; otherwise only on demand. */
  checksRobots: boolean;
  verificationOverlay: (data: any) => Overlay;
  /** The steps that every request runs, beside those that pages add. */
  middlewares: Step[];
  /** Why there is no client, for the developer of the page. */
  errors: { noPromise: string; noClient: string };
  /** Runs first until the page has sent its first request of its own. */
  firstGate?: Step;
  sign?: (address: string, params: GatewayRequestParams) => string;
  /** True when the request is to be sent again. */
  answersScriptCheck?: (request: GatewayRequest) => boolean;
}

const everywhere = /./;
const southEastAsia = /tropika/i;

const cvq = { name: "CVQ", since: "10.1.2" };
const lcvq = { name: "LCVQ", since: "7.1.62" };
const mapora = {
  name: "MAPORA",
  since: "1.0.1",
  agent: /Android|Adr/,
  wish: "useGloamikJSbridgeWithMAPORA",
};

const noPromise = "当前浏览器不支持Promise，请在windows对象上挂载Promise对象";
const noClient = "Gatx 初始化失败！";
const errors = { noPromise, noClient };

/** The script that most pages load. */
export const mainBuild: Build = {
  version: "2.5.1",
  nationalHosts: everywhere,
  paymentApps: [cvq],
  readApp,
  framedPages: "containerToWeb",
  sendsReferer: true,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: ({ url }) => titleBarOverlay("", url),
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
};

/** For the verification page, the universal client and some page bundles. */
export const newerBuild: Build = {
  version: "2.6.3",
  nationalHosts: everywhere,
  paymentApps: [cvq, lcvq, mapora],
  readApp: readAppOrMaps,
  framedPages: "web",
  sendsReferer: false,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: ({ url }) => iconOverlay("", url),
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
};

/** The newer build together with the scripts of the risk-control service. */
export const signerBuild: Build = {
  version: "2.6.4",
  nationalHosts: everywhere,
  paymentApps: [cvq, lcvq, mapora],
  readApp: readAppOrMaps,
  framedPages: "web",
  sendsReferer: false,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: sizedOverlay,
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
  firstGate: waitForSigner,
  sign: addRiskSignature,
  answersScriptCheck: answerScriptCheck,
};

/** The module that older page modules require. */
export const moduleBuild: Build = {
  version: "2.4.16",
  nationalHosts: southEastAsia,
  paymentApps: [cvq],
  readApp,
  sendsReferer: true,
  extendsBridges: false,
  hasPageHooks: false,
  checksRobots: false,
  verificationOverlay: ({ url }) => titleBarOverlay("", url),
  middlewares: [signIn, floodCheck, robotCheck, trafficLimit],
  errors: {
    noPromise: `${noPromise}，请参考 https://${developerDocsHost}/promise`,
    noClient: `${noClient}请参考Gatx文档https://${developerDocsHost}/gatx`,
  },
};

/** What page components bring along for pages without a client. */
export const componentBuild: Build = {
  version: "2.5.1",
  nationalHosts: southEastAsia,
  paymentApps: [cvq, lcvq],
  readApp,
  framedPages: "containerToWeb",
  sendsReferer: true,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: ({ url }) => titleBarOverlay("", url),
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
};
