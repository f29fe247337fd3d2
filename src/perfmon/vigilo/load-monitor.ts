import type { VigiloOptions } from "./options";

/**
 * Loads a page's monitor without blocking the page. Run before all other scripts, it catches the earliest errors; run
 * after `load`, it leaves the bandwidth to the first screen.
 */
export default function loadMonitor(url: string, options: VigiloOptions) {
  window.__vigilo_conf = options;
  const first = document.getElementsByTagName("script")[0]!;
  const script = document.createElement("script");
  script.async = true;
  script.crossOrigin = "anonymous";
  script.src = url;
  script.onload = () => {
    if (window.__vigilo) window.__vigilo.setReady();
    window.__obsly = window.__vigilo;
  };
  first.parentNode!.insertBefore(script, first);
}
