/*
 * Builds the tour's page: the head sets the seed and loads the loader, and the body requires the
 * tour.
 */
import { examplePage } from "../layout.ts";

const tour = "@orvq/pmod-loader-tour/index";

export const page = examplePage({
  title: "The module loader",
  about:
    "What the loader does for a page: modules, style sheets, joined requests, a circle, a missing module.",
  path: "/module-loader",
  // The settings stand before the loader's script, which can then find them. The seed names the
  // late guest too, as tour.ts asks for it by id and does not import it.
  content: ({ seed, scripts, inline }) => ({
    head: `<script>g_config = { seed: ${inline(seed([tour, "@orvq/pmod-late-guest/index"]))} };</script>
<script src="${scripts("rozadere", "page-seed")}"></script>`,
    body: `<script>require(["${tour}"]);</script>`,
  }),
});
