import { watchDeparture } from "../departure";
import { attempt } from "../guarded";
import { isRecordRequest } from "../network/beacon";
import { globalScope } from "../runtime";
import { asRecord } from "../values/objects";

/** A request of the page, once it has ended. */
export interface EndedRequest {
  /** As the page gave it; upper-cased for fetch. */
  method: string;
  /** As the page gave it. `responseURL` and `response.url` have the URL after redirects. */
  url: string;
  /** The headers that page code set; those of a fetch call only after `noteFetchHeaders`. */
  headers: Record<string, string>;
  body: unknown;
  /** Milliseconds since the epoch. */
  openedAt: number;
  sentAt: number;
  endedAt: number;
  xhr?: XMLHttpRequest;
  /** How an XHR ended that has no status; passed only to those who watch by events. */
  cause?: "abort" | "timeout";
  /** The arguments of a fetch call, and what it gave: a response, or the error that rejected it. */
  fetchArgs?: Parameters<typeof fetch>;
  response?: Response;
  error?: unknown;
}

interface WatchOptions {
  xhr?: boolean;
  fetch?: boolean;
  /**
   * `awaitEvents`, to see the end of an XHR by events. Without it the listener runs just before the page's own
   * `onreadystatechange`, and a handler that the page sets after sending takes its place.
   */
  awaitEnd?: AwaitEnd;
  /** Sees an XHR once it is open, before the page sets its headers. */
  onXhrOpen?(request: EndedRequest): void;
  /** Sees a fetch call before it is made: the last moment to read or add headers, or to copy a `Request`. */
  onFetchCall?(request: EndedRequest): void;
}

/**
 * Calls the listener for each XHR and fetch call that the page makes from now on. The page gets what it would get
 * anyway, and never an error of the listener. Several monitors wrap each other, the last one outermost. Records
 * that leave, and `data:` and `blob:` URLs, which lead to no server, are none of the page's requests. Nor has one
 * failed that the browser cancels because the page is being left.
 *
 * A listener that wants the text of a response clones it before it returns: afterwards the page reads it.
 */
export function watchRequests(listener: (request: EndedRequest) => void, options: WatchOptions = {}) {
  // The native engine has no page that is left.
  const departure = globalScope.document && watchDeparture();
  const end: End = (request) => {
    const isCancelled = !request.response && !request.xhr?.status && departure?.isUnderWay();
    if (isCancelled) return;
    request.endedAt = Date.now();
    attempt(() => listener(request));
  };
  if (options.xhr !== false) attempt(() => watchXhr(end, options));
  if (options.fetch !== false) attempt(() => watchFetch(end, options));
}

type End = (request: EndedRequest) => void;

function watchXhr(end: End, { awaitEnd, onXhrOpen }: WatchOptions) {
  const { prototype } = XMLHttpRequest;
  const { open, setRequestHeader, send } = prototype;
  /** The request that each object is open for; pages use one object for several. */
  const requests = new WeakMap<XMLHttpRequest, EndedRequest>();

  function finish(xhr: XMLHttpRequest, request?: EndedRequest, cause?: EndedRequest["cause"]) {
    if (!request || requests.get(xhr) !== request) return;
    requests.delete(xhr);
    request.cause = cause;
    end(request);
  }

  prototype.open = function (this: XMLHttpRequest, ...args: unknown[]) {
    const openedAt = Date.now();
    // A page that polls opens the object again from its `load` handler, before `loadend` has come.
    if (awaitEnd && this.readyState === this.DONE) finish(this, requests.get(this));
    // Passed on as they came: `open` treats an `async` of undefined as false, but a missing one as true.
    Reflect.apply(open, this, args);
    attempt(() => {
      const [method, url] = args;
      requests.delete(this);
      if (isLocal(url)) return;
      const request = startRequest(String(method || "GET"), String(url || ""), openedAt);
      request.xhr = this;
      requests.set(this, request);
      onXhrOpen?.(request);
    });
  };

  prototype.setRequestHeader = function (name, value) {
    setRequestHeader.call(this, name, value);
    const request = requests.get(this);
    if (request) request.headers[name] = value;
  };

  prototype.send = function (body) {
    const request = requests.get(this);
    if (request) {
      request.body = body;
      request.sentAt = Date.now();
      const awaitOwnEnd = awaitEnd ?? awaitLastState;
      awaitOwnEnd(this, (cause) => finish(this, request, cause));
    }
    send.call(this, body);
  };
}

type AwaitEnd = (xhr: XMLHttpRequest, end: (cause?: EndedRequest["cause"]) => void) => void;

export const awaitEvents: AwaitEnd = (xhr, end) => {
  let cause: EndedRequest["cause"];
  const types = ["abort", "timeout", "loadend"];
  const onEvent = ({ type }: Event) => {
    // The last events of the object's previous request.
    if (xhr.readyState === xhr.OPENED) return;
    if (type === "abort" || type === "timeout") cause = type;
    else {
      for (const each of types) xhr.removeEventListener(each, onEvent);
      end(cause);
    }
  };
  for (const type of types) xhr.addEventListener(type, onEvent);
};

const awaitLastState: AwaitEnd = (xhr, end) => {
  const handler = xhr.onreadystatechange;
  xhr.onreadystatechange = function (event) {
    if (xhr.readyState === xhr.DONE) {
      xhr.onreadystatechange = handler;
      end();
    }
    handler?.call(this, event);
  };
};

function watchFetch(end: End, { onFetchCall }: WatchOptions) {
  const { fetch } = globalScope;
  if (typeof fetch !== "function") return;

  const watched = (...call: Parameters<typeof fetch>) => {
    const request = attempt(() => (isRecordRequest(call[1]) ? undefined : readCall(call)));
    if (request) attempt(() => onFetchCall?.(request));
    const promise = fetch.apply(globalScope, call);
    if (!request || !promise?.then) return promise;
    return promise.then(
      (response) => {
        request.response = response;
        end(request);
        return response;
      },
      (error) => {
        request.error = error;
        end(request);
        throw error;
      },
    );
  };
  // Polyfills of fetch carry flags that other scripts look for.
  globalScope.fetch = Object.assign(watched, fetch);
}

/** Pages read pictures and files of the visitor this way. */
const isLocal = (url: unknown) => /^\s*(data|blob):/i.test(String(url));

function readCall(call: Parameters<typeof fetch>) {
  const [input, options] = call;
  const { url: requestUrl, method } = asRecord(input);
  if (isLocal(requestUrl || input)) return undefined;
  const request = startRequest(
    String(options?.method || method || "GET").toUpperCase(),
    String(requestUrl || input || ""),
    Date.now(),
  );
  request.fetchArgs = call;
  request.body = options?.body;
  return request;
}

function startRequest(method: string, url: string, openedAt: number): EndedRequest {
  return { method, url, headers: {}, body: undefined, openedAt, sentAt: openedAt, endedAt: openedAt };
}
