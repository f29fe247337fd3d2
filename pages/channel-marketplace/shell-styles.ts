/** What holds for the whole page, and what stands there until the first screen does. */
export const shellStyles = `
:root { --ink: #1f2328; --soft: #6b7280; --price: #e02e24 }
*, ::before, ::after { box-sizing: border-box; margin: 0; padding: 0 }
body {
  background: #a9523c;
  color: var(--ink);
  font: 14px/1.5 -apple-system, "PingFang SC", "Noto Sans CJK SC", "Microsoft YaHei", sans-serif;
  -webkit-text-size-adjust: 100%;
}
a { color: inherit; text-decoration: none; -webkit-tap-highlight-color: rgb(0 0 0 / 6%) }
ul, ol { list-style: none }
.mui-mosaiko-module[id$="-floorTitle"]:not(:empty) { display: flex; padding: 12px 0 10px }
#root:empty::before, #root:empty::after { content: ""; display: block; background: rgb(255 255 255 / 12%) }
#root:empty::before { height: min(74.7vw, 420px) }
#root:empty::after { height: 176px; margin: 124px 12px 0; border-radius: 12px }
@media (min-width: 768px) {
  .mui-mosaiko-module, #root:empty::after { width: min(990px, 100% - 24px); margin: 0 auto }
  [mod-name="pmod-hero-picture"] { width: auto }
  #root:empty::after { height: 121px; margin-top: 128px }
}
`;
