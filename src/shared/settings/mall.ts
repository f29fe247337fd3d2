// The mall's services and pages. A pair holds the host in production and the one in the test environment.
import { assetsHost, dailyAssetsHost } from "./cdn";

export type HostPair = readonly [production: string, test: string];

export const mallLoginHosts: HostPair = ["login.lumeria.com", "login.daily.lumeria.net"];
export const mallHomeHosts: HostPair = ["www.lumeria.com", "www.daily.lumeria.net"];
export const memberCentreHosts: HostPair = ["vip.lumeria.com", "vip.daily.lumeria.net"];
export const memberInfoHosts: HostPair = ["member.lumeria.com", "member.daily.lumeria.net"];
/** Gives the mall's domain the cookies of a visitor who has signed in elsewhere. */
export const loginPassHosts: HostPair = ["pass.lumeria.com", "pass.daily.lumeria.net"];
export const fragmentHosts: HostPair = ["fragment.lumeria.com", "fragment.daily.lumeria.net"];
export const mallCartHosts: HostPair = ["cart.lumeria.com", "cart.daily.lumeria.net"];
export const mallSuggestHosts: HostPair = ["suggest.lumeria.com", "suggest.daily.lumeria.net"];
export const mallTimeHosts: HostPair = ["time.lumeria.com", "time.daily.lumeria.net"];
export const marketplaceHomeHosts: HostPair = ["www.vendaro.com", "www.daily.vendaro.net"];
export const marketplaceLoginHosts: HostPair = ["login.vendaro.com", "login.daily.vendaro.net"];
export const marketplaceMobileLoginHosts: HostPair = ["login.m.vendaro.com", "login.waptest.vendaro.com"];
export const paymentLoginHosts: HostPair = ["auth.coinvera.com", "auth.daily.coinvera.net"];
export const generalAssetsHosts: HostPair = [assetsHost, dailyAssetsHost];
export const mallAssetsHosts: HostPair = ["assets.orvqcdn.com", "assets.daily.vendaro.net"];

export const loginStatusHost = "top.lumeria.com";
export const mallRegisterHost = "register.lumeria.com";
export const mallMessagingHost = "mewlo.lumeria.com";
export const mallSearchHost = "list.lumeria.com";
export const mallActivityHost = "pages.lumeria.com";
export const mallSuggestDevHost = "suggest-dev.lumeria.com";
export const memberClubHost = "www.lumeriaglobal.com";
export const marketplaceMemberHost = "member1.vendaro.com";
export const marketplaceCartHost = "cart.vendaro.com";
export const pharmacyLoginHost = "login.remedelle.com";
export const mallTestDomain = "daily.lumeria.net";

/** Goes with records of the log key "/msearch.3.1". */
export const hotQueryLogToken = "H46807193";

/** The marketplace's older static hosts: for secure pages, and for the rest. */
export const olderStaticHosts = { secure: "s.vndqcdn.com", plain: "a.vndqcdn.com" };
/** The code-track collector checks each record's hash with it. */
export const codeTrackHashMultiplier = 31;
