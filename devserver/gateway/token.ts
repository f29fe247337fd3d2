import { createHmac, randomUUID } from "node:crypto";

const secret = randomUUID();
const lifetime = 20 * 60_000;

/** A token as its two cookies hold it: the text with its time, and the gateway's seal on that. */
export interface Token {
  text: string;
  seal: string;
}

export function issueToken(now = Date.now()): Token {
  const text = `${randomUUID().replaceAll("-", "")}_${now}`;
  return { text, seal: sealOf(text) };
}

/** A "stale" token still holds, but not for long. One that this gateway did not give is as good as old. */
export function checkToken({ text, seal }: Partial<Token>): "missing" | "old" | "stale" | "good" {
  if (!text || !seal) return "missing";
  const age = Date.now() - Number(text.split("_")[1]);
  if (seal !== sealOf(text) || !(age < lifetime)) return "old";
  return age > lifetime / 2 ? "stale" : "good";
}

const sealOf = (text: string) => createHmac("md5", secret).update(text).digest("hex");
