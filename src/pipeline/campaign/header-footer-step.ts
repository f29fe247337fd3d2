import { globalScope } from "../../shared/runtime";
import { analyticsCompanyDomain } from "../../shared/settings/channel-pages";

/** On the analytics company's own site, the page's data is requested under the URL that its shell names. */
export default function forceRequestUrl() {
  // At least one character stands before the dot.
  if (location.hostname.slice(1).endsWith(`.${analyticsCompanyDomain}`)) {
    globalScope._forceJumbrelReqUrl = globalScope.$page?.pageInfo?.url;
  }
  console.log("tubes-statlynx-ability-header-footer success");
}
