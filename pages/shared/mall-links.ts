// Where the mall's pages lie, for all pages that link to them.
import {
  mallActivityHost,
  mallCartHosts,
  mallHomeHosts,
  mallLoginHosts,
  mallRegisterHost,
  mallSearchHost,
  memberCentreHosts,
} from "../../src/shared/settings/mall.ts";

/**
 * Starts with a slash, because it is put directly behind a host name.
 */
export const activityPath = "/wow/act/weekly-market";

/**
 * The addresses leave out the scheme and take that of the linking page. Where a setting lists
 * several hosts, the first is the one linked to, so its order matters.
 */
export const urls = {
  home: `//${mallHomeHosts[0]}/`,
  activity: `//${mallActivityHost}${activityPath}`,
  login: `//${mallLoginHosts[0]}/`,
  register: `//${mallRegisterHost}/`,
  memberCentre: `//${memberCentreHosts[0]}/`,
  cart: `//${mallCartHosts[0]}/cart/myCart.htm`,
  search: `//${mallSearchHost}/search_product.htm`,
};

/**
 * Encoding keeps signs such as `&` and `#` within the query: "A&B" gives `?q=A%26B`.
 */
export const searchUrl = (words: string) => `${urls.search}?q=${encodeURIComponent(words)}`;
