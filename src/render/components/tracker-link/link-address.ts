import { appendQuery } from "../../../shared/query";
import { page } from "./page-globals";

/** Parameters that a page has added to links: on which pages, to which addresses. */
interface AttachRule {
  matchPage?: string[];
  matchTargetHref?: string;
  param: string;
}

/** The address as the page wants it: with its position while the page is prepared unseen, and with its parameters. */
export function decorateAddress(href: string) {
  if (page._bzq_preload === true && page._prender_mockspm && !href.includes("spm=")) {
    href = appendQuery(href, `spm=${page._prender_mockspm}.prender.0`);
  }
  const rule = attachRule();
  if (rule && (!rule.matchTargetHref || href.includes(rule.matchTargetHref)) && !href.includes(rule.param)) {
    href = appendQuery(href, rule.param);
  }
  return href;
}

function attachRule(): AttachRule | undefined {
  const config = page.$mosaiko?.customConfig;
  const rules: AttachRule[] | undefined = config?.trackerLinkAttachParams;
  if (!config || !Array.isArray(rules)) return;
  const index = "trackerLinkMatchAttachParamsRuleIndex";
  if (config[index] === undefined) {
    const found = rules.findIndex(({ matchPage = [] }) =>
      matchPage.every((text) => location.href.includes(text)),
    );
    if (found >= 0) config[index] = found;
  }
  return rules[config[index]];
}
