/*
 * Builds the frame of a page whose script does the rest: three shared scripts load in the head,
 * and the page's own comes last, so that the place line and main exist when it runs.
 */
import { examplePage } from "../layout.ts";
import styles from "./hybrid.css?inline";

export const page = examplePage({
  title: "Hybrid operations",
  about: "Toasts, windows, position, sensors and more: one way to call them in browsers and in the apps.",
  path: "/hybrid",
  content: ({ scripts }) => ({
    styles,
    head: `<script src="${scripts("breezel", "rozadere", "orvq")}"></script>`,
    body: `<p id="place"></p>
<main></main>
<script src="${scripts("hybrid-page")}"></script>`,
  }),
});
