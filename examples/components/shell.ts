/*
 * Describes the example's HTML page: its head, the root element and the scripts that start the
 * page module.
 */
import { examplePage } from "../layout.ts";
import { noteFetches } from "../page-logger/sent-records.ts";
import styles from "./components.css?inline";

const start = "@orvq/pmod-components-page/index";

export const page = examplePage({
  title: "Page components",
  about: "Floor titles, tracked links, images in the size they need, and a list that knows what is in view.",
  path: "/components",
  // The order matters. `__detectedDevice` is set in the head because `device.ts` reads it as soon
  // as it loads, and `require.config` must run before `require` asks for the module.
  content: ({ seed, scripts, inline }) => ({
    styles,
    meta: { "data-spm": "a21shop" },
    head: `<script>__detectedDevice = matchMedia("(min-width: 64rem)").matches ? "pc" : "phone"; ${noteFetches}</script>`,
    bodyAttributes: { "data-spm": "components" },
    body: `<script id="vndq-beacon-statora" src="${scripts("tallyx")}" exparams="category=&amp;userid=&amp;statora&amp;yunid=" async></script>
<div id="root"></div>
<script src="${scripts("rozadere")}"></script>
<script>
require.config(${inline(seed([start], "pipeline"))});
require(["${start}"]);
</script>`,
  }),
});
