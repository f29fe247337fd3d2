import moduleRelease from "release:@orvq/mui-gatx/index";
import mainRelease from "release:gatx";
import newerRelease from "release:gatx-newer";
import signerRelease from "release:gatx-signer";
import { developerDocsHost } from "../../shared/settings/sites";
import type { UnknownRecord } from "../../shared/values/objects";
import { type PaymentApp, readApp, readAppOrMaps } from "./apps";
import { floodCheck } from "./middlewares/flood-check";
import { robotCheck } from "./middlewares/robot-check";
import { signIn } from "./middlewares/sign-in";
import { trafficLimit } from "./middlewares/traffic-limit";
import { iconOverlay } from "./overlay/icon-overlay";
import type { Overlay } from "./overlay/overlay";
import { sizedOverlay } from "./overlay/sized-overlay";
import { titleBarOverlay } from "./overlay/title-bar-overlay";
import { checkScripts } from "./risk-control/script-check";
import { addRiskSignature } from "./risk-control/signature";
import { waitForSigner } from "./risk-control/signer-gate";
import type { ClientRequest, ClientStep, GatewayRequestParams } from "./types";

/** What sets one build of the gateway client apart from the others. */
export interface Build {
  /** Sent to the gateway as `jsv`. */
  version: string;
  /** The hosts outside ".com" whose cookie domain has three labels. */
  nationalHosts: RegExp;
  paymentApps: PaymentApp[];
  readApp: typeof readApp;
  /** Where a page in a frame sends over H5 although it has a bridge. */
  framesUseH5?: "always" | "inContainer";
  /** The app container is sent the page's URL. */
  sendsReferer: boolean;
  /** Bridges take `needLogin`, extra headers and names of the page's choice. */
  extendsBridges: boolean;
  /** Honours `errorListener`, `syncCookieMode`, and `secure` and `sameSite` for the token cookie. */
  hasPageHooks: boolean;
  /** The robot check is on unless a request switches it off; otherwise it is off unless one asks for it. */
  checksRobots: boolean;
  /** `data` is that of the response which asks for the robot check. */
  verificationOverlay: (url: string, data: UnknownRecord) => Overlay;
  /** The steps that every request runs, beside those that pages add. */
  middlewares: ClientStep[];
  /** Why there is no client, for the developer of the page. */
  errors: { noPromise: string; noClient: string };
  /** The first step of all requests until the page has started an H5 request. */
  firstGate?: ClientStep;
  signUrl?: (url: string, params: GatewayRequestParams) => string;
  checkScripts?: (request: ClientRequest) => Promise<void>;
}

const everywhere = /./;
const southEastAsia = /tropika/i;

const cvq = { name: "CVQ", minVersion: "10.1.2" };
const lcvq = { name: "LCVQ", minVersion: "7.1.62" };
const mapora = {
  name: "MAPORA",
  minVersion: "1.0.1",
  userAgent: /Android|Adr/,
  optInParam: "useGloamikJSbridgeWithMAPORA",
};

const noPromise = "当前浏览器不支持Promise，请在windows对象上挂载Promise对象";
const noClient = "Gatx 初始化失败！";
const errors = { noPromise, noClient };

/** The script that most pages load. */
export const mainBuild: Build = {
  version: mainRelease,
  nationalHosts: everywhere,
  paymentApps: [cvq],
  readApp,
  framesUseH5: "inContainer",
  sendsReferer: true,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: (url) => titleBarOverlay("", url),
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
};

/** For the verification page, the universal client and some page bundles. */
export const newerBuild: Build = {
  version: newerRelease,
  nationalHosts: everywhere,
  paymentApps: [cvq, lcvq, mapora],
  readApp: readAppOrMaps,
  framesUseH5: "always",
  sendsReferer: false,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: iconOverlay,
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
};

/** The newer build together with the scripts of the risk-control service. */
export const signerBuild: Build = {
  version: signerRelease,
  nationalHosts: everywhere,
  paymentApps: [cvq, lcvq, mapora],
  readApp: readAppOrMaps,
  framesUseH5: "always",
  sendsReferer: false,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: sizedOverlay,
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
  firstGate: waitForSigner,
  signUrl: addRiskSignature,
  checkScripts,
};

/** The module that older page modules require. */
export const moduleBuild: Build = {
  version: moduleRelease,
  nationalHosts: southEastAsia,
  paymentApps: [cvq],
  readApp,
  sendsReferer: true,
  extendsBridges: false,
  hasPageHooks: false,
  checksRobots: false,
  verificationOverlay: (url) => titleBarOverlay("", url),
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
  framesUseH5: "inContainer",
  sendsReferer: true,
  extendsBridges: true,
  hasPageHooks: true,
  checksRobots: true,
  verificationOverlay: (url) => titleBarOverlay("", url),
  middlewares: [signIn, floodCheck, robotCheck],
  errors,
};
