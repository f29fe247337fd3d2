/**
 * Styles the shop and its list of records, with the colours kept as custom properties on the root.
 * An output keeps the height of one line while empty, so a first short text doesn't push the goods
 * down, and gets its check mark only once it has text. Hidden goods need a rule of their own,
 * because display: grid would otherwise win over the hidden attribute that showRoom sets. On
 * narrow screens the list is fixed to the bottom, and main's 6rem of padding keep goods clear of
 * it; from 64rem, where shop.ts also opens it, it is a column beside the shop.
 */
export const styles = `
:root { --ink: #22201c; --soft: #767067; --line: #e7e2d9; --ground: #fbf9f5; --accent: #d9430b; --sent: #1f7a4d; }
* { box-sizing: border-box; }
body { background: var(--ground); color: var(--ink); font: 16px/1.45 system-ui, sans-serif; margin: 0; }
main { margin: 0 auto; max-width: 60rem; padding: 1.25rem 1rem 6rem; }
header { align-items: baseline; display: flex; justify-content: space-between; }
h1 { font-size: 1.6rem; letter-spacing: -.02em; margin: 0; }
button { background: #fff; border: 1px solid var(--line); border-radius: 99px; color: inherit; cursor: pointer; font: inherit; font-size: .875rem; padding: .35rem .8rem; }
button:hover { border-color: var(--accent); }
button[aria-pressed=true] { background: var(--ink); border-color: var(--ink); color: #fff; }
:focus-visible { outline: 2px solid var(--accent); outline-offset: 2px; }
.cart b { background: var(--accent); border-radius: 99px; color: #fff; font-size: .8rem; padding: .1rem .5rem; }
output { color: var(--sent); display: block; font: 12px/1.4 ui-monospace, monospace; min-height: 1.4em; overflow-wrap: anywhere; }
output:not(:empty)::before { content: "✓ "; }
#arrival { margin: .25rem 0 1rem; }
nav { display: flex; flex-wrap: wrap; gap: .4rem; }
nav output { flex: 1 0 100%; }
.goods { display: grid; gap: 1.5rem 1rem; grid-template-columns: repeat(auto-fill, minmax(9.5rem, 1fr)); list-style: none; margin: .5rem 0 0; padding: 0; }
.goods li { display: grid; gap: .35rem; grid-template: 1fr auto auto / 1fr auto; }
.goods li[hidden] { display: none; }
.goods a { color: inherit; grid-column: 1 / -1; text-decoration: none; }
.goods a:hover b { text-decoration: underline; }
.goods svg { aspect-ratio: 1; border-radius: 14px; display: block; margin-bottom: .5rem; width: 100%; }
.goods li.chosen svg { box-shadow: 0 0 0 3px var(--accent); }
.price { align-self: center; color: var(--soft); }
.goods output { grid-column: 1 / -1; }
.log { background: #fff; border-top: 1px solid var(--line); bottom: 0; box-shadow: 0 -6px 24px #0001; left: 0; max-height: 70vh; overflow: auto; position: fixed; right: 0; }
summary { cursor: pointer; }
.log > summary { background: #fff; overflow: hidden; padding: .9rem 1rem; position: sticky; text-overflow: ellipsis; top: 0; white-space: nowrap; }
.log > summary span { color: var(--soft); font: 12px ui-monospace, monospace; margin-left: .5rem; }
#records { font: 12px/1.5 ui-monospace, monospace; list-style: none; margin: 0; padding: 0 1rem 1rem; }
#records li { border-top: 1px solid var(--line); padding: .4rem 0; }
#records small { color: var(--soft); float: right; }
#records b { color: var(--accent); margin-left: .75ch; }
dl { display: grid; gap: 0 .75rem; grid-template-columns: auto 1fr; margin: .25rem 0 0; }
dt { color: var(--soft); }
dd { margin: 0; overflow-wrap: anywhere; }
@media (min-width: 64rem) {
  body { display: grid; grid-template-columns: 1fr 24rem; }
  main { padding: 2rem; width: 100%; }
  .log { box-shadow: none; border-left: 1px solid var(--line); border-top: 0; height: 100vh; max-height: none; position: sticky; top: 0; }
}
`;
