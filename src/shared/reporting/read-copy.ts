/** While a copy is being read, the page can't close the connection. JSON ends, if only on a slow line. */
const maxReadMs = 10_000;
const endsByItself = /[/+]json\b(?!-)/i;

/** Media, archives and other downloads, and streams that don't end. */
const isNoText = (type: string) => /stream|^(image|audio|video|font)\/|zip|pdf/i.test(type);

/**
 * The text of a response, or of a `Request` that is yet to be sent, read from a copy: call this before the page reads
 * or sends it. Undefined for what is no text or doesn't end; rejects when it breaks off.
 */
export async function readCopyOrFail(original: Response | Request): Promise<string | undefined> {
  const type = original.headers.get("content-type") ?? "";
  // A copy costs time even unread: the page's own bytes then pass through it.
  if (isNoText(type)) return undefined;
  const copy = original.clone();
  if (!copy.body || endsByItself.test(type)) return copy.text();
  const reader = copy.body.getReader();
  const decoder = new TextDecoder();
  let isComplete = true;
  const timer = setTimeout(() => {
    isComplete = false;
    reader.cancel().catch(() => {});
  }, maxReadMs);
  try {
    let text = "";
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      text += decoder.decode(chunk.value, { stream: true });
    }
    return isComplete ? text + decoder.decode() : undefined;
  } finally {
    clearTimeout(timer);
  }
}

/** The same, and undefined also for a stream that breaks off. */
export const readCopy = (original: Response | Request) => readCopyOrFail(original).catch(() => undefined);
