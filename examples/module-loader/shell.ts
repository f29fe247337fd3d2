import type { PageShell } from "../../build/pages.ts";

const tour = "@orvq/pmod-loader-tour/index";

export const page: PageShell = {
  title: "The module loader",
  about:
    "What the loader does for a page: modules, style sheets, joined requests, a circle, a missing module.",
  host: "www.vendaro.com",
  path: "/module-loader",
  html: ({ seed, scripts, inline }) => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>The module loader</title>
<script>g_config = { seed: ${inline(seed([tour, "@orvq/pmod-late-guest/index"]))} };</script>
<script src="${scripts("rozadere", "page-seed")}"></script>
</head>
<body>
<script>require(["${tour}"]);</script>
</body>
</html>`,
};
