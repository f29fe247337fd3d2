import {
  mallLoginHosts,
  mallMessagingHost,
  mallRegisterHost,
  marketplaceLoginHosts,
  marketplaceMobileLoginHosts,
  memberCentreHosts,
  memberClubHost,
} from "../../../shared/settings/mall";
import { secureScheme } from "../../../shared/settings/url-parts";
import { encodeText } from "../../../shared/values/text-encoding";
import { isDaily, serviceUrl } from "./environment";
import { isInternational, isMobilePage } from "./page-config";

export interface SiteNavConfig {
  loginServer: string;
  logoutServer: string;
  registerServer: string;
  /** The member centre. */
  spaceServer: string;
  /** The messaging service. */
  mewloServer: string;
  loginHkServer: string;
  sellerNameLink?: string;
  /** Where signing in leads back to, in place of this page. */
  redirectUrl?: string;
}

/** The production URLs; those who use one know its counterpart in the test environment. */
export const createSiteNavConfig = (): SiteNavConfig => ({
  // With a scheme: a login URL is also where the logout service leads back to.
  loginServer: `${secureScheme}//${mallLoginHosts[0]}/`,
  logoutServer: isMobilePage()
    ? `//${marketplaceMobileLoginHosts[0]}/logout.htm`
    : `//${marketplaceLoginHosts[0]}/member/logout.jhtml`,
  registerServer: `//${mallRegisterHost}/`,
  spaceServer: `//${memberCentreHosts[0]}`,
  mewloServer: `//${mallMessagingHost}`,
  loginHkServer: `${secureScheme}//${memberClubHost}/wow/member-club/act/login`,
});

/** Each URL is fixed by its first use. */
export function createAccountUrls(config: SiteNavConfig) {
  let login: string | undefined;
  let logout: string | undefined;
  const getLoginUrl = () => (login ||= loginUrl(config));
  const getLogoutUrl = () => (logout ||= logoutUrl(config, isMobilePage() ? location.href : getLoginUrl()));
  return { getLoginUrl, getLogoutUrl };
}

function loginUrl({ redirectUrl, loginServer, loginHkServer }: SiteNavConfig) {
  const isLoginPage = /^[^?#]+\/member\/login\.jhtml$/i.test(location.href);
  const target = encodeText(redirectUrl || (isLoginPage ? "" : location.href));
  if (isDaily()) return secureScheme + serviceUrl(mallLoginHosts, `/?redirect_url=${target}`);
  if (!target) return loginServer;
  return isInternational()
    ? `${loginHkServer}?redirect_url=${target}`
    : `${loginServer}?redirectURL=${target}`;
}

function logoutUrl({ logoutServer }: SiteNavConfig, returnUrl: string) {
  const start = isDaily()
    ? serviceUrl(marketplaceLoginHosts, "/member/logout.jhtml?f=top&")
    : `${logoutServer}?`;
  return `${start}redirectURL=${encodeText(returnUrl)}`;
}
