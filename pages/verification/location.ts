import { verificationHost } from "../../src/shared/settings/risk-control.ts";

/** The verification page has no URL of its own: the edge serves it in place of a protected page, such as this. */
export const protectedPage = { host: verificationHost, path: "/act/deals" };
