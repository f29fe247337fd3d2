// Starts a page of component modules. It is the last part of the combined script file, at the end of the body.
import type ComponentPageRenderer from "../component-page/renderer";
import { checkPageId } from "./page-id-check";
import { requireToStart } from "./require-to-start";

checkPageId();
requireToStart(
  ["@orvq/pmod-core-render/index-vyxa"],
  (renderer: { default: typeof ComponentPageRenderer }) => {
    new renderer.default().start();
  },
);
