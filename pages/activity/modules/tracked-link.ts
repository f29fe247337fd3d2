import { escapeHtml } from "../../../src/render/base/page-module";
import { safeUrl } from "../../../src/shared/urls/safe-url";
import { encodeText } from "../../../src/shared/values/text-encoding";

/** The attributes of a link whose exposure and clicks are logged. `position` counts from 1. */
export function trackedLink(module: string, href: string, id: string, position: number) {
  const trackInfo = `/activity.${module}-----id=${encodeText(id)}&pos=${position}-----GET`;
  const params = escapeHtml(JSON.stringify({ trackInfo }));
  return `href="${escapeHtml(safeUrl(href) ?? "")}" data-spm="d${position}" data-track-params="${params}"`;
}
