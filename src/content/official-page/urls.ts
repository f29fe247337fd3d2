/*
 * Builds the page's addresses from the hosts in the shared settings. Those that begin with `//`
 * take the protocol of the current page.
 */
import {
  chimeoImagesUrl,
  chimeoPagesHost,
  chimeoRegistrationHost,
  chimeoSiteHost,
} from "../../shared/settings/content-pages";

/**
 * The path brings its own leading slash.
 */
export const siteUrl = (path: string) => `//${chimeoSiteHost}${path}`;
export const activityUrl = (page: string) => `//${chimeoPagesHost}/wow/chimeo/act/${page}?zvh_biz=lmr`;
export const imageUrl = (name: string) => `${chimeoImagesUrl}/${name}.svg`;

export const downloadUrl = `//${chimeoSiteHost}/d/`;
export const registrationUrl = `//${chimeoRegistrationHost}/register_h5_new.htm?source=1008&lwfrom=20180905155335359&bucket=d`;
