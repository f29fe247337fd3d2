import type watchForLostFiles from "../src/loader/bootstrap/lost-files.ts";
import lostFilesScript from "../src/loader/bootstrap/lost-files.ts?inline";
import { escapeHtml } from "./escape.ts";

export interface DocumentParts {
  title: string;
  /** Default: "zh-CN". */
  lang?: string;
  dir?: "rtl";
  /** The viewport tag's content, for a page that isn't laid out at the device's width. */
  viewport?: string;
  /** Further meta tags, by name. */
  meta?: Record<string, string>;
  /** Hosts that the first screen will need. */
  preconnect?: string[];
  /** Markup for the head: inline configuration, scripts, links. */
  head?: string;
  /** Inline CSS: `import styles from "./shell.css?inline"`. */
  styles?: string;
  bodyAttributes?: Record<string, string>;
  body: string;
}

const attributes = (values: Record<string, string | undefined>) =>
  Object.entries(values)
    .map(([name, value]) => (value === undefined ? "" : ` ${name}="${escapeHtml(value)}"`))
    .join("");

const secondTryMark = "data-second-try";

/** Marks the document's scripts, and puts the second try behind each that holds up the parser. */
const withSecondTries = (markup: string) =>
  markup.replace(/(<script[^>]*\ssrc="[^>]*)><\/script>/g, (_, opening: string) => {
    const script = `${opening} ${secondTryMark}></script>`;
    return /\s(async|defer)\b/.test(opening) ? script : `${script}<script>__tryAgain()</script>`;
  });

/** The document around every shell. */
export function htmlDocument(parts: DocumentParts) {
  const { lang = "zh-CN", viewport = "width=device-width, initial-scale=1, viewport-fit=cover" } = parts;
  const meta = { viewport, "format-detection": "telephone=no", ...parts.meta };
  // A phone that is held sideways: this viewport goes behind the notch, and Safari enlarges text, which helps only on
  // pages that are laid out for a PC: https://developer.mozilla.org/docs/Web/CSS/text-size-adjust.
  const phoneStyles =
    "html{padding:0 env(safe-area-inset-right) 0 env(safe-area-inset-left);-webkit-text-size-adjust:100%}";
  const styles = (parts.viewport ? "" : phoneStyles) + (parts.styles ?? "");
  const lines = [
    "<!doctype html>",
    `<html${attributes({ lang, dir: parts.dir })}>`,
    "<head>",
    '<meta charset="utf-8">',
    ...Object.entries(meta).map(([name, content]) => `<meta${attributes({ name, content })}>`),
    `<title>${escapeHtml(parts.title)}</title>`,
    // Without it, browsers ask for /favicon.ico while the first screen needs the line.
    '<link rel="icon" href="data:,">',
    ...(parts.preconnect ?? []).map((host) => `<link rel="preconnect" href="//${host}">`),
    `<script>${lostFilesScript<typeof watchForLostFiles>(secondTryMark)}</script>`,
    parts.head,
    styles && `<style>${styles}</style>`,
    "</head>",
    `<body${attributes(parts.bodyAttributes ?? {})}>`,
    parts.body,
    "</body>",
    "</html>",
  ];
  return withSecondTries(`${lines.filter(Boolean).join("\n")}\n`);
}
