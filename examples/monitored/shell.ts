/*
 * Builds a page that can be broken on purpose, with its reporters set up before the body. The
 * inline script in the head sets the settings, fills both queues and starts the monitor; the
 * reporters' own scripts follow. The page's script comes last, when the ids, data-trouble names
 * and dd places that it looks up are there.
 */
import { startMonitor } from "../../src/perfmon/shell.ts";
import { examplePage } from "../layout.ts";
import styles from "./monitored.css?inline";
import { reporters } from "./reporters.ts";

// A script that fails before the reporters arrive has its record waiting for them.
const earlier = [{ msg: "Reported before the reporter had arrived", type: "error", sampling: 1 }];
/**
 * Each entry is a call, a name and then its argument, unlike the plain records above.
 */
const earlierCalls = [["report", { category: 1, w_msg: "Reported before the monitor had arrived" }]];

export const page = examplePage({
  title: "Page under watch",
  about: "Break a page in five ways, and see what its reporters send and when its first screen was done.",
  path: "/monitored",
  // A reporter without a script adds nothing to the list, so only faultline2 is asked for here.
  // With crossorigin, errors in a script from another host can reach the handlers with their
  // details. The names in the dl stand in the order in which monitored-page.ts fills in the
  // values.
  content: ({ scripts, inline }) => ({
    styles,
    head: `<script>
g_config = { faultline2: { pid: "monitored", p_sampling: 1 } };
Faultline2 = ${inline(earlier)};
__vigiloLogQueue = ${inline(earlierCalls)};
${startMonitor({ scripts }, { bid: "monitored", plugins: ["jserror", "resource"] })}
</script>
<script src="${scripts(...reporters.flatMap(({ script }) => script ?? []))}" crossorigin></script>`,
    body: `<main>
<section class="screen card" aria-labelledby="screen" data-faultline-nofsp>
  <h2 id="screen">First screen</h2>
  <p class="cost"><output id="cost">…</output></p>
  <dl>
    ${["First paint", "First content", "From the server", "Elements", "Settled because"]
      .map((name) => `<div><dt>${name}</dt><dd>…</dd></div>`)
      .join("\n    ")}
  </dl>
</section>

<section class="card" aria-labelledby="trouble">
  <h2 id="trouble">Break something</h2>
  <div class="buttons">
    <button type="button" data-trouble="error">Script error</button>
    <button type="button" data-trouble="rejection">Rejected promise</button>
    <button type="button" data-trouble="image">Failed image</button>
    <button type="button" data-trouble="text">Error without an error object</button>
    <button type="button" data-trouble="many">Ten thousand equal errors</button>
  </div>
  <p><output id="outcome"></output></p>
</section>

<section class="card" aria-labelledby="received" data-faultline-nofsp>
  <h2 id="received">Collectors received <b id="count" class="badge">0</b></h2>
  <ol id="records"></ol>
</section>
</main>
<script src="${scripts("monitored-page")}" crossorigin></script>`,
  }),
});
