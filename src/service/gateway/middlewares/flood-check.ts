import type { Step } from "../types";

/** Leaves for the gateway's check page when it takes the visitor for part of a flood. */
export const floodCheck: Step = function (next) {
  const { options, config } = this;
  const passed = next();
  if (options.H5Request !== true || (config.AntiFlood !== true && options.AntiFlood !== true)) return;
  return passed.then(() => {
    const { ret, data } = options.retJson!;
    const referer = options.AntiFloodReferer;
    if (!String(ret).includes("FAIL_SYS_USER_VALIDATE") || !data?.url) return;
    location.href = referer
      ? data.url.replace(/(http_referer=).+/, (_: string, key: string) => key + referer)
      : data.url;
  });
};
