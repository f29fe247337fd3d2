// Starts a page of component modules. It is the last part of the combined script file, at the end of the body.
import { showNoticeIfBlank } from "../../shared/error-notice";
import type ComponentPageRenderer from "../component-page/renderer";
import { checkPageId } from "./page-id-check";

checkPageId();
window.require?.(["@orvq/pmod-core-render/index-vyxa"], {
  success(renderer: { default: typeof ComponentPageRenderer }) {
    new renderer.default().start();
  },
  error: showNoticeIfBlank,
  retry: "until there",
});
