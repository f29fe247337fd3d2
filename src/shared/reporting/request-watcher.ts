/** A request of the page, once it has ended. */
export interface EndedRequest {
  /** As the page gave it; that of a fetch call in capitals. */
  method: string;
  /** The address that the page called. `responseURL` and `response.url` tell where the answer came from. */
  address: string;
  /** The headers that page code set. */
  headers: Record<string, string>;
  body: unknown;
  opened: number;
  sent: number;
  ended: number;
  xhr?: XMLHttpRequest;
  /** How an XHR ended that has no status; known only to those who watch by events. */
  cause?: "abort" | "timeout";
  /** The arguments of a fetch call, and what it gave: a response, or the error that rejected it. */
  call?: Parameters<typeof fetch>;
  response?: Response;
  error?: unknown;
}

export interface WatchOptions {
  xhr?: boolean;
  fetch?: boolean;
  /**
   * Sees the end of an XHR by events. Without it the listener runs just before the page's own `onreadystatechange`,
   * and a handler that the page sets after sending takes its place.
   */
  byEvents?: boolean;
  /** Further headers for a request to the address. */
  addHeaders?(address: string): Record<string, string> | undefined;
}

/**
 * Tells a monitor of each XHR and fetch call that the page makes from now on. The page gets what it would get
 * anyway, and never an error of the listener. Several monitors wrap each other, the last one outermost.
 *
 * A listener that wants the text of a response clones it before it returns: afterwards the page reads it.
 */
export function watchRequests(listener: (request: EndedRequest) => void, options: WatchOptions = {}) {
  const end: End = (request) => {
    request.ended = Date.now();
    quietly(() => listener(request));
  };
  if (options.xhr !== false) quietly(() => watchXhr(end, options));
  if (options.fetch !== false) quietly(() => watchFetch(end, options));
}

type End = (request: EndedRequest) => void;

function watchXhr(end: End, { byEvents, addHeaders }: WatchOptions) {
  const { prototype } = XMLHttpRequest;
  const { open, setRequestHeader, send } = prototype;
  /** The request that each object is open for; pages use one object for several. */
  const requests = new WeakMap<XMLHttpRequest, EndedRequest>();

  prototype.open = function (this: XMLHttpRequest, ...details: any) {
    const opened = Date.now();
    open.apply(this, details);
    quietly(() => {
      const [method, address] = details;
      const request = startRequest(String(method || "GET"), String(address || ""), opened);
      request.xhr = this;
      requests.set(this, request);
      const added = addHeaders?.(request.address);
      if (added) for (const name of Object.keys(added)) this.setRequestHeader(name, added[name]!);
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
      request.sent = Date.now();
      const awaitEnd: AwaitEnd = byEvents ? awaitEvents : awaitLastState;
      awaitEnd(this, (cause) => {
        if (requests.get(this) !== request) return;
        requests.delete(this);
        request.cause = cause;
        end(request);
      });
    }
    send.call(this, body);
  };
}

type AwaitEnd = (xhr: XMLHttpRequest, end: (cause?: EndedRequest["cause"]) => void) => void;

const awaitEvents: AwaitEnd = (xhr, end) => {
  let cause: EndedRequest["cause"];
  const types = ["abort", "timeout", "loadend"];
  const hear = ({ type }: Event) => {
    if (type !== "loadend") cause = type as typeof cause;
    else {
      for (const each of types) xhr.removeEventListener(each, hear);
      end(cause);
    }
  };
  for (const type of types) xhr.addEventListener(type, hear);
};

const awaitLastState: AwaitEnd = (xhr, end) => {
  const handler = xhr.onreadystatechange;
  xhr.onreadystatechange = function (event) {
    if (xhr.readyState === 4) {
      xhr.onreadystatechange = handler;
      end();
    }
    handler?.call(this, event);
  };
};

function watchFetch(end: End, { addHeaders }: WatchOptions) {
  const { fetch } = window;
  if (typeof fetch !== "function") return;

  const watched = (...call: Parameters<typeof fetch>) => {
    let request: EndedRequest | undefined;
    quietly(() => {
      request = readCall(call);
      const added = addHeaders?.(request.address);
      if (added) {
        const headers = new Headers(givenHeaders(call));
        for (const name of Object.keys(added)) headers.set(name, added[name]!);
        call[1] = { ...call[1], headers };
        request.headers = readHeaders(headers);
      }
    });
    const answer = fetch.apply(window, call);
    if (!request || !answer?.then) return answer;
    const known = request;
    return answer.then(
      (response) => {
        known.response = response;
        end(known);
        return response;
      },
      (error) => {
        known.error = error;
        end(known);
        throw error;
      },
    );
  };
  // Stand-ins for a missing fetch carry marks that other scripts look for.
  window.fetch = Object.assign(watched, fetch);
}

function readCall(call: Parameters<typeof fetch>) {
  const [input, options] = call;
  const { url, method } = input as Request;
  const request = startRequest(
    String(options?.method || method || "GET").toUpperCase(),
    String(url || input || ""),
    Date.now(),
  );
  request.call = call;
  request.body = options?.body;
  request.headers = readHeaders(givenHeaders(call));
  return request;
}

const givenHeaders = ([input, options]: Parameters<typeof fetch>) =>
  options?.headers || (input as Request).headers;

function readHeaders(given: HeadersInit | undefined) {
  const headers: Record<string, string> = {};
  if (Array.isArray(given)) for (const [name, value] of given) headers[name!] = value!;
  else if (given instanceof Headers) {
    given.forEach((value, name) => {
      headers[name] = value;
    });
  } else Object.assign(headers, given);
  return headers;
}

function startRequest(method: string, address: string, opened: number): EndedRequest {
  return { method, address, headers: {}, body: undefined, opened, sent: opened, ended: opened };
}

function quietly(step: () => void) {
  try {
    step();
  } catch {
    // a monitor's trouble is not the page's
  }
}
