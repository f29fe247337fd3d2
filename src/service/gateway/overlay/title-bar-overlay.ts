import { createOverlay, dialogRules } from "./overlay";

const dialog = `&>*{left:calc(50% - 185px);width:370px}
&>div{top:40px}
&>iframe{height:480px;max-height:calc(100% - 92px);top:92px}`;

/** With room for a dialog, title bar and frame are centred. */
export const titleBarOverlay = (title: string, url: string) =>
  createOverlay(title, url, {
    name: "bar",
    closeLabel: "关闭",
    rules: `&{z-index:999999}& button{font-size:14px}${dialogRules(500, dialog)}`,
  });
