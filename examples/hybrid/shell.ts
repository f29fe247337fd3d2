import type { PageShell } from "../../build/pages.ts";
import { styles } from "./styles.ts";

export const page: PageShell = {
  title: "Hybrid operations",
  about: "Toasts, windows, position, sensors and more: one way to call them in browsers and in the apps.",
  host: "www.vendaro.com",
  path: "/hybrid",
  html: ({ scripts }) => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<title>Hybrid operations</title>
<script src="${scripts("breezel", "rozadere", "orvq")}"></script>
<style>${styles}</style>
</head>
<body>
<header>
<h1>Hybrid operations</h1>
<p>Pages call them alike in browsers and in the group's apps.</p>
<p id="place"></p>
</header>
<main></main>
<script src="${scripts("hybrid-page")}"></script>
</body>
</html>
`,
};
