import type { PageShell } from "../../build/pages.ts";

export const page: PageShell = {
  title: "Service access",
  about: "Call the API gateway as a visitor's page does, and watch each road that a request can take.",
  host: "www.vendaro.com",
  path: "/service-access",
  html: ({ scripts, seed, inline }) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<title>Service access</title>
<style>
  :root { color-scheme: light dark; --line: color-mix(in srgb, currentColor 15%, transparent); --accent: #e8480c; --good: #2a9d5c; }
  body { font: 16px/1.5 system-ui, sans-serif; margin: 0 auto; max-width: 44rem; padding: 1.5rem 1rem 4rem; }
  h1 { font-size: 1.5rem; line-height: 1.2; margin: 0 0 .25rem; }
  h2 { font-size: 1.05rem; margin: 2rem 0 .5rem; }
  p { margin: 0; }
  h1 + p, .about { opacity: .7; }
  .road { align-items: center; border-top: 1px solid var(--line); display: grid; gap: .25rem 1rem; grid-template-columns: 1fr auto; padding: .75rem 0; }
  .road b { font-weight: 600; }
  .about { font-size: .875rem; }
  button { border: 1px solid var(--accent); border-radius: 1.25rem; color: var(--accent); background: none; cursor: pointer; font: inherit; min-height: 2.5rem; min-width: 4.5rem; padding: 0 1rem; }
  button:disabled { opacity: .5; }
  .frame iframe { border: 1px solid var(--line); border-radius: .75rem; }
  ol { font-size: .8125rem; grid-column: 1 / -1; list-style: none; margin: .25rem 0 0; padding: 0; }
  ol:empty { display: none; }
  li { border-left: 2px solid var(--line); overflow-wrap: anywhere; padding: .125rem 0 .125rem .75rem; }
  li.sent { border-color: var(--accent); }
  li.success { border-color: var(--good); }
  li.success, li.failure { font-weight: 600; }
</style>
<h1>Service access</h1>
<p>Press a button and follow the request, step by step.</p>
<main id="roads"></main>
<script src="${scripts("breezel", "rozadere", "gatx", "login", "mini-login-embedder")}"></script>
<script>require.config(${inline(seed(["@orvq/pcom-gatx/index"]))})</script>
<script src="${scripts("service-access")}"></script>
</html>
`,
};
