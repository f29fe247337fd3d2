import { mallSignInHost, signInHost } from "../../src/shared/settings/account.ts";
import type { Service } from "../service.ts";

/** Addresses of the sign-in page that older pages use; both lead to the phone sites' one. */
export const service: Service = {
  hosts: [signInHost, mallSignInHost],
  handle({ url }, marketplace) {
    if (url.pathname !== "/" && url.pathname !== "/member/login.jhtml") return undefined;
    const host = url.hostname === signInHost ? signInHost.replace("login.", "login.m.") : mallSignInHost;
    return { status: 303, headers: { location: marketplace.address(host, `/login.htm${url.search}`) } };
  },
};
