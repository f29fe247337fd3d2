/** In this order: the first rule puts in the "$pid" that the others look for. "$$" writes a dollar sign. */
const rules: [part: RegExp, pattern: string][] = [
  [/\/(apps|platform)\/[\da-f]{24}(\/|$)/i, "/$1/$$pid$2"],
  [/\/apps\/\$pid\/channels\/[\da-f]{24}/i, "/apps/$$pid/channels/$$id"],
  [/\/apps\/\$pid\/events\/[\da-f]{24}/i, "/apps/$$pid/events/$$id"],
  [/\/platform\/\$pid\/channels\/list\/[\da-f]{24}/i, "/platform/$$pid/channels/list/$$id"],
  [/\/platform\/\$pid\/error_types\/list\/\d{13}/i, "/platform/$$pid/error_types/list/$$id"],
  [
    // "numberic" is how the console spells it.
    /\/platform\/\$pid\/function\/events\/detail\/[\da-f]{24}\/(string|numberic)\/?/i,
    "/platform/$$pid/function/events/detail/$$id/$1",
  ],
  [/\/platform\/\$pid\/function\/conversion\/[\da-f]{24}/i, "/platform/$$pid/function/conversion/$$id"],
  [/\/platform\/\$pid\/reports\/app_version\/[\d.]+/i, "/platform/$$pid/reports/app_version/$$version"],
  [/\/platform\/\$pid\/board\/[\da-z]{32}/i, "/platform/$$pid/board/$$id"],
  [
    /(\/platform\/\$pid\/analysis\/(?:retention|segment|funnel)\/detail\/(?:re|se|fu)_)[\da-z]{32}/i,
    "$1$$id",
  ],
  [/\/platform\/apps\/group_trend\/[\da-f]{24}/i, "/platform/apps/group_trend/$$id"],
  [/\/platform\/integration\/stlq_logs\/[\da-f]{24}/i, "/platform/integration/stlq_logs/$$id"],
];

/** A URL of the app-analytics console without its ids, so that the pages of all apps count as one. */
export const toRoutePattern = (url: string) =>
  rules.reduce((rewritten, [part, pattern]) => rewritten.replace(part, pattern), url);
