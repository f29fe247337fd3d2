/**
 * Styles the watched page from one string, with its main colours as custom properties. Narrow
 * windows get one column. From 56rem on, the header spans two, the last section fills the right
 * one over two rows, and the others stack at the left; the spare height goes to the last row, so
 * the cards keep theirs. The list of records must therefore stay the last section. A record's text
 * is cut after two lines until its row is opened. The outcome and the list have minimum heights,
 * so the page moves less when they fill.
 */
export const styles = `
:root { --ink: #16202e; --soft: #64708a; --line: #dfe4ee; --ground: #f3f5fa; --accent: #d9430b; --calm: #1b6b53; }
* { box-sizing: border-box; }
body { background: var(--ground); color: var(--ink); font: 16px/1.45 system-ui, sans-serif; margin: 0; }
main { display: grid; gap: 1rem; margin: 0 auto; max-width: 68rem; padding: 1.25rem 1rem 3rem; }
header p { color: var(--soft); margin: .1rem 0 0; }
h1 { font-size: 1.6rem; letter-spacing: -.02em; margin: 0; }
h2 { font-size: 1rem; margin: 0 0 .75rem; }
section { align-self: start; background: #fff; border: 1px solid var(--line); border-radius: 16px; padding: 1rem; }
dl { margin: 0; }
dd { margin: 0; overflow-wrap: anywhere; }
.screen { background: var(--ink); border: 0; color: #fff; }
.screen h2 { color: #aab6cd; margin: 0; }
.cost { font-size: 2.75rem; font-weight: 650; letter-spacing: -.03em; line-height: 1.2; margin: 0 0 .5rem; }
.screen dl { display: grid; font-size: .875rem; gap: .35rem 1rem; }
.screen dl div { border-top: 1px solid #fff2; display: flex; justify-content: space-between; padding-top: .35rem; }
.screen dt { color: #aab6cd; }
.buttons { display: flex; flex-wrap: wrap; gap: .5rem; }
button { background: #fff; border: 1px solid var(--accent); border-radius: 99px; color: var(--accent); cursor: pointer; font: inherit; font-size: .9375rem; min-height: 2.5rem; padding: .3rem 1rem; }
button:hover, button:active { background: var(--accent); color: #fff; }
:focus-visible { outline: 2px solid var(--ink); outline-offset: 2px; }
#outcome { color: var(--calm); display: block; font-size: .875rem; min-height: 1.45em; }
section > p:last-child { margin: .75rem 0 0; }
#count { background: var(--calm); border-radius: 99px; color: #fff; font-size: .8rem; padding: .1rem .55rem; }
#records { list-style: none; margin: 0; min-height: 12rem; padding: 0; }
#records li { border-top: 1px solid var(--line); }
summary { align-items: baseline; cursor: pointer; display: grid; font-size: .875rem; gap: 0 .75rem; grid-template-columns: 5.5rem 1fr auto auto; list-style: none; padding: .6rem 0; }
summary::-webkit-details-marker { display: none; }
summary b { color: var(--accent); font-weight: 600; }
summary b small { display: block; font-weight: 400; }
summary span { display: -webkit-box; overflow: hidden; overflow-wrap: anywhere; -webkit-box-orient: vertical; -webkit-line-clamp: 2; }
summary i { font-style: normal; font-weight: 600; }
summary small { color: var(--soft); font-variant-numeric: tabular-nums; }
details[open] summary span { -webkit-line-clamp: none; }
#records dl { display: grid; font: 12px/1.5 ui-monospace, monospace; gap: 0 .75rem; grid-template-columns: minmax(5rem, auto) 1fr; padding-bottom: .75rem; }
#records dt { color: var(--soft); }
@media (min-width: 56rem) {
  main { grid-template: auto auto 1fr / 22rem 1fr; padding: 2rem; }
  header { grid-column: 1 / -1; }
  section:last-of-type { grid-column: 2; grid-row: 2 / span 2; }
}
`;
