import type { Answer } from "../service.ts";

/** A file that hands its data to the page's function of that name, which may hold any character. */
export const scriptFile = (callback: string, data: unknown): Answer => ({
  type: "js",
  body: `window[${JSON.stringify(callback)}](${JSON.stringify(data)});`,
  headers: { "access-control-allow-origin": "*" },
});
