/**
 * Styles a page of operation cards from one string. Colours are custom properties on the root and
 * the dark scheme swaps only their values, so a colour written out in a rule, such as the green
 * edge of a dd, is the same in both. Cards flow through as many columns of 20rem as fit: at the
 * full 68rem, the padding leaves 66rem, enough for three. A dl takes no room until something is in
 * it, and even a space would count. The failure class recolours only the edge of a dd.
 */
export const styles = `
  :root { color-scheme: light dark; --accent: #e8480c; --card: #fff; --ground: #f6f5f3; --line: #e3e0dc; --quiet: #6b665f; --text: #23201c; }
  @media (prefers-color-scheme: dark) { :root { --accent: #ff8a5c; --card: #262320; --ground: #191715; --line: #3b3733; --quiet: #a8a29a; --text: #f1eee9; } }
  * { box-sizing: border-box; }
  body { background: var(--ground); color: var(--text); font: 16px/1.5 system-ui, "PingFang SC", sans-serif; margin: 0 auto; max-width: 68rem; padding: 1.5rem 1rem 3rem; }
  h1 { font-size: 1.5rem; line-height: 1.2; margin: 0 0 .25rem; }
  h2 { font-size: 1rem; margin: 0; }
  p { margin: 0; }
  header { margin-bottom: 1.25rem; }
  header p, section p { color: var(--quiet); }
  section p { font-size: .875rem; }
  #place { font-size: .875rem; margin-top: .5rem; }
  a { color: var(--accent); }
  main { columns: 20rem; column-gap: 1rem; }
  section { background: var(--card); border: 1px solid var(--line); border-radius: .75rem; break-inside: avoid; margin-bottom: 1rem; padding: 1rem; }
  .operations { display: flex; flex-wrap: wrap; gap: .5rem; margin-top: .75rem; }
  button { background: none; border: 1px solid var(--line); border-radius: .5rem; color: inherit; cursor: pointer; font: .8125rem/1 ui-monospace, Menlo, Consolas, monospace; min-height: 2.5rem; padding: 0 .75rem; }
  button:hover { border-color: var(--accent); }
  button[aria-pressed=true] { background: var(--accent); border-color: var(--accent); color: var(--card); }
  dl { font: .8125rem/1.5 ui-monospace, Menlo, Consolas, monospace; margin: .75rem 0 0; }
  dl:empty { display: none; }
  dt { color: var(--quiet); }
  dd { border-left: 2px solid #2a9d5c; margin: 0 0 .5rem; overflow-wrap: anywhere; padding-left: .5rem; }
  dd.failure { border-color: var(--accent); }
`;
