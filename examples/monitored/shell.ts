import type { PageShell } from "../../build/pages.ts";
import { startMonitor } from "../../src/perfmon/vigilo/start-monitor.ts";
import { reporters } from "./reporters.ts";
import { styles } from "./styles.ts";

// A script that fails before the reporters arrive has its record waiting for them.
const earlier = [{ msg: "Reported before the reporter had arrived", type: "error", sampling: 1 }];
const earlierCalls = [["report", { category: 1, w_msg: "Reported before the monitor had arrived" }]];

export const page: PageShell = {
  title: "Page under watch",
  about: "Break a page in five ways, and see what its reporters send and when its first screen was done.",
  host: "www.vendaro.com",
  path: "/monitored",
  html: ({ scripts, inline }) => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Page under watch</title>
<style>${styles}</style>
<script>
g_config = { faultline2: { pid: "monitored", p_sampling: 1 } };
Faultline2 = ${inline(earlier)};
__vigiloLogQueue = ${inline(earlierCalls)};
${startMonitor({ scripts, inline }, { bid: "monitored", plugins: ["jserror", "resource"] })}
</script>
<script src="${scripts(...reporters.flatMap(({ script }) => script ?? []))}" crossorigin></script>
</head>
<body>
<main>
<header>
  <h1>Page under watch</h1>
  <p>Everything that goes wrong here is reported. Try it.</p>
</header>

<section class="screen" aria-labelledby="screen" data-faultline-nofsp>
  <h2 id="screen">First screen</h2>
  <p class="cost"><output id="cost">…</output></p>
  <dl>
    ${["First paint", "First content", "From the server", "Elements", "Settled because"]
      .map((name) => `<div><dt>${name}</dt><dd>…</dd></div>`)
      .join("\n    ")}
  </dl>
</section>

<section aria-labelledby="trouble">
  <h2 id="trouble">Break something</h2>
  <div class="buttons">
    <button type="button" data-trouble="error">Script error</button>
    <button type="button" data-trouble="rejection">Rejected promise</button>
    <button type="button" data-trouble="picture">Failed picture</button>
    <button type="button" data-trouble="text">Error without an error object</button>
    <button type="button" data-trouble="many">Ten thousand equal errors</button>
  </div>
  <p><output id="outcome"></output></p>
</section>

<section aria-labelledby="received" data-faultline-nofsp>
  <h2 id="received">Collectors received <b id="count">0</b></h2>
  <ol id="records"></ol>
</section>
</main>
<script src="${scripts("monitored-page")}" crossorigin></script>
</body>
</html>`,
};
