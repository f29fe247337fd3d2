import { type Marketplace, redirect, type ServiceRequest, siteOf } from "../../server/api.ts";

/** The response of a page for members to a guest: its site's sign-in, which leads back here. */
export function toSignIn({ url }: ServiceRequest, marketplace: Marketplace) {
  const back = encodeURIComponent(marketplace.urlOf(url.host, url.pathname));
  return redirect(marketplace.urlOf(`login.${siteOf(url.host)}`, `/?redirectURL=${back}`));
}
