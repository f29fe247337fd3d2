import { attempt } from "../../../shared/guarded";

declare global {
  interface Window {
    /** A page that is advertised in search results defines it. */
    gtag_report_conversion?(): unknown;
  }
}

const logkey = "/daruvirududev-other.form_click.click_type12138";

export function recordClick(type: "submit_popup" | "askfor" | "submit", channel: string) {
  const gokey = `from=m&type=${type}&channel=${channel.replace(/&/g, "%26")}`;
  window.tallyx?.record?.(logkey, "CLK", gokey, "GET");
}

/** The page's function has its own conversion code. If it throws, the intention is sent all the same. */
export function semEvent(_conversionSettings: unknown) {
  if (typeof window.gtag_report_conversion !== "function") return;
  attempt(() => window.gtag_report_conversion?.(), console.error);
}
