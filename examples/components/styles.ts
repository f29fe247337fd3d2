/**
 * Holds the example's CSS as one string, written for phones first and widened from 64rem, the
 * width at which the shell sets the device to `pc`. The goods grid goes from three columns to five
 * there, matching the number of goods that `Shelf` renders, so these must change together. The
 * wide page is a grid of 990px with two columns, which the head and the floors span. On phones the
 * strip's negative margins cancel its section's padding, so it reaches both edges. The long list
 * has a fixed height, and its `overscroll-behavior` keeps the page still when the list reaches an
 * end.
 */
export const styles = `
:root { --ink: #22201c; --soft: #756d62; --line: #e8e0d3; --paper: #fffdf9; --ground: #f6f0e6; --green: #0e5a4a; --accent: #d9430b; }
* { box-sizing: border-box; }
body { background: var(--ground); color: var(--ink); font: 15px/1.45 system-ui, sans-serif; margin: 0; -webkit-text-size-adjust: 100%; }
h1, h2, p, figure { margin: 0; }
h1 { font-size: 1.6rem; letter-spacing: -.02em; line-height: 1.15; }
h2 { font-size: 1.05rem; }
a { color: inherit; text-decoration: none; }
img { display: block; }
button { background: none; border: 1px solid currentColor; border-radius: 99px; color: inherit; cursor: pointer; font: inherit; font-size: .8125rem; min-height: 2.25rem; padding: 0 .9rem; }
:focus-visible { outline: 2px solid var(--accent); outline-offset: 2px; }
.head { padding: 1.5rem 1rem 1rem; }
.head p, .about { color: var(--soft); }
.about { font-size: .8125rem; }

.floors { background: var(--green); color: #fff; overflow: hidden; padding-bottom: 1rem; }
.goods { display: grid; gap: .5rem; grid-template-columns: repeat(3, 1fr); padding: .25rem .75rem .75rem; }
.goods a { background: var(--paper); border-radius: 10px; color: var(--ink); overflow: hidden; }
.goods img { width: 100%; }
.goods span { display: block; font-size: .75rem; overflow: hidden; padding: .35rem .5rem 0; text-overflow: ellipsis; white-space: nowrap; }
.goods b { display: block; font-size: .875rem; padding: 0 .5rem .4rem; }
.try { display: flex; gap: .5rem; justify-content: center; padding: .25rem .75rem .75rem; }
.records { border-top: 1px solid #fff3; font-size: .8125rem; margin: 0 .75rem; padding-top: .75rem; }
.records b { font-variant-numeric: tabular-nums; }

.pictures, .list { padding: 1.5rem 1rem 0; }
.sizes { align-items: flex-end; display: flex; flex-wrap: wrap; gap: .75rem; margin: .75rem 0 1.25rem; }
.sizes img { border-radius: 8px; }
figcaption { color: var(--soft); font-size: .6875rem; line-height: 1.3; margin-top: .3rem; }
.behind { border-radius: 14px; color: #fff; display: flex; flex-direction: column; justify-content: flex-end; margin-bottom: 1.25rem; overflow: hidden; }
.behind p { background: linear-gradient(#0000, #000a); font-weight: 600; padding: 2.5rem 1rem .75rem; }
.strip { display: flex; gap: .5rem; margin: .5rem -1rem 0; padding: 0 1rem .5rem; }
.strip img { border-radius: 10px; flex: none; }

.list { padding-bottom: 2rem; }
.window { background: var(--paper); border: 1px solid var(--line); border-radius: 14px; height: 28rem; margin-top: .75rem; overscroll-behavior: contain; }
.shelf { background: var(--paper); border-bottom: 1px solid var(--line); font-size: .8125rem; font-weight: 600; padding: .5rem .9rem; }
.row { align-items: center; display: flex; gap: .75rem; padding: .5rem .9rem; }
.row img { border-radius: 8px; }
.row span { flex: 1; }
.row small { color: var(--soft); font-variant-numeric: tabular-nums; }
.counts { display: grid; gap: .5rem; grid-template-columns: repeat(3, 1fr); margin-top: .75rem; }
.counts b { display: block; font-size: 1.5rem; font-variant-numeric: tabular-nums; letter-spacing: -.02em; line-height: 1.1; }
.counts span { color: var(--soft); font-size: .75rem; }

@media (min-width: 64rem) {
  .page { display: grid; gap: 2.5rem; grid-template-columns: repeat(2, minmax(0, 1fr)); margin: 0 auto; padding: 2.5rem 0; width: 990px; }
  .head, .floors { grid-column: 1 / -1; }
  .head, .pictures, .list { padding: 0; }
  .head h1 { font-size: 2.25rem; }
  .floors { border-radius: 20px; padding-bottom: 1.5rem; }
  .goods { gap: .75rem; grid-template-columns: repeat(5, 1fr); padding: 0 1.5rem 1rem; }
  .goods span { font-size: .8125rem; }
  .goods b { font-size: 1rem; }
  .records { margin: 0 1.5rem; }
  .strip { margin: .5rem 0 0; padding: 0 0 .5rem; }
  .window { height: 36rem; }
}
`;
