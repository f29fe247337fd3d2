import { isDaily } from "./environment";

const lines = [
  ["安全警告！", "font-size:50px;color:red;-webkit-text-fill-color:red;-webkit-text-stroke: 1px black;"],
  [
    "此浏览器功能专供开发者使用。请不要在此粘贴执行任何内容，这可能会导致您的账户受到攻击，给您带来损失 ！",
    "font-size: 20px;color:#333",
  ],
];

/** Warns visitors whom a fraudster has told to paste something into the console. */
export function warnAgainstPasting(isStyled: boolean) {
  if (isDaily() || !window.console?.log) return;
  for (const [text, style] of lines) {
    if (isStyled) console.log(`%c ${text}`, style);
    else console.log(text);
  }
}
