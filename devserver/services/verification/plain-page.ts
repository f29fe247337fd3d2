import { html, type ServiceResponse } from "../../server/api.ts";

/** One of the small pages around the check. */
export const plainPage = (title: string, content: string, options?: Omit<ServiceResponse, "body">) =>
  html(
    `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
  body { color: #333; font: 14px/1.6 system-ui, sans-serif; margin: 0 auto; max-width: 720px; padding: 6vh 20px 20px; text-align: center }
  h1 { font-size: 20px; margin: 0 }
  form { display: grid; gap: 12px; margin: 16px auto; max-width: 320px }
  input, textarea, button { border: 1px solid #bbb; border-radius: 8px; font: inherit; font-size: 16px; padding: 8px 16px }
  button { background: #d23f08; border-color: #d23f08; color: #fff; cursor: pointer }
  ul { display: grid; gap: 12px; grid-template-columns: repeat(auto-fill, minmax(150px, 1fr)); list-style: none; padding: 0; text-align: left }
  img { border-radius: 12px; width: 100% }
  a { color: inherit; text-decoration: none }
  b, [role=alert] { color: #c9261b }
</style>
</head>
<main><h1>${title}</h1>${content}</main>`,
    options,
  );
