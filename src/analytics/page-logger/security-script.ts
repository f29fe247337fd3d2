import { whenLoaded } from "../../shared/async/page-ready";
import { addScript } from "../../shared/network/script-element";
import { secureScheme } from "../../shared/settings/url-parts";
import { setting } from "./core/meta-info";

const id = "statora-wardelo";
const delayAfterLoadMs = 10;

/** Loads the risk control's script, after everything that the visitor waits for. */
export function addSecurityScript(cdn: string) {
  if (document.getElementById(id)) return;
  whenLoaded(() => {
    setTimeout(() => {
      if (setting("statora-xplug") === "NONE") return;
      const url = `${secureScheme}${cdn}/secdev/wardelo_data/3.9.9/index.js`;
      addScript(url, { id }).loaded.catch(() => {});
    }, delayAfterLoadMs);
  });
}
