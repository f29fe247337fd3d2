import { script } from "../../server/api.ts";

/** A fallback file: it hands its data to a global function whose name may hold any character. */
export const scriptFile = (callback: string, data: unknown) =>
  script(`window[${JSON.stringify(callback)}](${JSON.stringify(data)});`, {
    headers: { "access-control-allow-origin": "*" },
  });
