import { globalScope } from "../../../shared/runtime";
import { appendQuery } from "../../../shared/urls/query";
import { asArray, asRecord, asString } from "../../../shared/values/objects";

declare global {
  interface Window {
    /** "a.b" of a prerendered page, whose logger doesn't know it yet. */
    _prender_mockspm?: string;
  }
}

/** Adds what the page wants in its links: its SPM code while it is prerendered, and its own parameters. */
export function decorateUrl(href: string) {
  const { _bzq_preload: isPrerendering, _prender_mockspm: pageSpm } = globalScope;
  if (isPrerendering === true && pageSpm && !href.includes("spm=")) {
    href = appendQuery(href, `spm=${pageSpm}.prender.0`);
  }
  const rule = asRecord(findAttachRule());
  const param = asString(rule.param);
  return href.includes(asString(rule.matchTargetHref)) && !href.includes(param)
    ? appendQuery(href, param)
    : href;
}

/**
 * The first of the page's rules whose `matchPage` strings are all in its URL. A rule adds `param` to the links that
 * contain `matchTargetHref`. Its index is cached in the page's configuration.
 */
function findAttachRule() {
  const config = globalScope.$mosaiko?.customConfig;
  if (!config) return;
  const rules = asArray(config.trackerLinkAttachParams);
  let index = config.trackerLinkMatchAttachParamsRuleIndex ?? undefined;
  if (index === undefined) {
    index = rules.findIndex((rule) =>
      asArray(asRecord(rule).matchPage).every((part) => location.href.includes(String(part))),
    );
    if (index !== -1) config.trackerLinkMatchAttachParamsRuleIndex = index;
  }
  return rules[Number(index)];
}
