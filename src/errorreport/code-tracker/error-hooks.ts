import { attempt } from "../../shared/guarded";
import { frameLines, readText, watchRejections } from "../../shared/reporting/error-events";
import { cutText } from "../../shared/reporting/finite-json";
import { isObject } from "../../shared/values/objects";

/** Calls back for each uncaught error and rejection, with `message^file^line^column^stack`. */
export function watchErrors(onError: (description: string) => void) {
  window.addEventListener("error", ({ message, filename, lineno, colno, error }) => {
    attempt(() =>
      onError([cutText(message), shortenCombo(filename), lineno, colno, summarizeStack(error)].join("^")),
    );
  });
  watchRejections((event) => {
    attempt(() => onError([cutText(rejectionMessage(event)), "", 0, 0, ""].join("^")));
  });
}

function rejectionMessage({ reason, message }: { reason: unknown; message?: unknown }) {
  if (typeof reason === "string") return reason;
  if (isObject(reason)) return reason.message;
  return typeof message === "string" ? message : "";
}

/** Of a combo URL, the first and the last file. */
function shortenCombo(url = "") {
  const files = url.split(",");
  return files.length > 2 ? `${files[0]},...,${files.pop()}` : url;
}

/** The two innermost frames, each with line and column in place of its URL. */
function summarizeStack(error: unknown) {
  const position = (_: string, location: string) => {
    const [, , line, column] = location.split(":");
    return `(${Number(line) || 0}:${Number(column) || 0})`;
  };
  return frameLines(readText(error, "stack"))
    .slice(0, 2)
    .map((frame) => frame.trim().replace(/\(([^)]*)\)/g, position))
    .join("^");
}
