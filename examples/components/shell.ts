import type { PageShell } from "../../build/pages.ts";
import { styles } from "./styles.ts";

const start = "@orvq/pmod-components-page/index";

export const page: PageShell = {
  title: "Page components",
  about:
    "Floor titles, tracked links, pictures in the size they need, and a list that knows what is in view.",
  host: "www.vendaro.com",
  path: "/components",
  html: ({ seed, scripts, inline }) => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="data-spm" content="a21shop">
<title>Page components</title>
<style>${styles}</style>
<script>__detectedDevice = matchMedia("(min-width: 64rem)").matches ? "pc" : "phone"</script>
</head>
<body data-spm="components">
<script id="vndq-beacon-statora" src="${scripts("tallyx")}" exparams="category=&amp;userid=&amp;statora&amp;yunid=" async></script>
<div id="root"></div>
<script src="${scripts("rozadere")}"></script>
<script>
require.config(${inline(seed([start], "pipeline"))});
require(["${start}"]);
</script>
</body>
</html>`,
};
