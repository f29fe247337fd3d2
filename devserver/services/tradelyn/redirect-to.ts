import { type Marketplace, redirect } from "../../server/api.ts";

/** Redirects to another host, keeping the request's scheme. */
export const redirectTo = (marketplace: Marketplace, host: string, path: string) =>
  redirect(marketplace.urlOf(host, path).replace("http:", ""));
