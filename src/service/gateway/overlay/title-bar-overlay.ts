import { createOverlay } from "./overlay";

export const titleBarOverlay = (title: string, url: string) =>
  createOverlay(title, url, {
    name: "bar",
    closeLabel: "关闭",
    rules: "&{z-index:999999}& button{font-size:14px}",
    dialogRules: "&{padding:40px calc(50% - 185px) 0}&>iframe{flex:0 1 480px}",
  });
