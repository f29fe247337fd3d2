import { decodeSafely } from "./query";

type Params = Record<string, unknown>;

const grammar =
  /^(?:([a-z\d-]+:))?\/\/(?:([^@/:?]+)(?::([^@/:]+))?@)?([^:/?#]+)(?::(\d+))?(\/[^?#]*)?(\?[^?#]*)?(#[\s\S]*)?$/i;

/** A URL whose query parameters can be read and changed. */
export class Url {
  protocol = "";
  username = "";
  password = "";
  hostname = "";
  host = "";
  port = "";
  pathname = "/";
  private values: Params = {};
  private fragment = "";

  parse(text = ""): this {
    let parts = grammar.exec(text);
    let search = parts?.[7];
    if (!parts) {
      // A second "?" or a fragment in the wrong place: all that follows the first "?" is the query.
      const [start, ...rest] = text.split("?");
      parts = grammar.exec(start!);
      search = rest.join("?");
    }
    if (!parts) {
      console.error("wrong url scheme");
      throw new Error("parse url error");
    }
    const [, protocol = "", username = "", password = "", host = "", port = "", pathname = "/", , hash = ""] =
      parts;
    Object.assign(this, { protocol, username, password, hostname: host, host, port, pathname });
    this.search = search ?? "";
    this.hash = hash;
    return this;
  }

  get params(): Params {
    return this.values;
  }
  set params(values: Params) {
    if (values && typeof values === "object") this.values = values;
  }

  get search(): string {
    const pairs: string[] = [];
    for (const [name, value] of Object.entries(this.values)) {
      try {
        const key = encodeURIComponent(name);
        pairs.push(value ? `${key}=${encodeURIComponent(value as string)}` : key);
      } catch {
        // half of a surrogate pair: the parameter can't be written
      }
    }
    return pairs.length ? `?${pairs.join("&")}` : "";
  }
  set search(text: string) {
    this.values = {};
    for (const pair of text.replace(/^\?/, "").split("&")) {
      // What follows a second "=" has never been read, and the names of fallback files count on it.
      const [name, value = ""] = pair.split("=");
      if (name) this.values[decodeSafely(name)] = decodeSafely(value);
    }
  }

  get hash(): string {
    return this.fragment;
  }
  set hash(text: string) {
    if (typeof text === "string") this.fragment = !text || text.startsWith("#") ? text : `#${text}`;
  }

  get origin() {
    return `${this.protocol}//${this.hostname}`;
  }

  toString(): string {
    const user = this.username && `${this.username}${this.password && `:${this.password}`}@`;
    const port = this.port && this.port !== "80" ? `:${this.port}` : "";
    return `${this.protocol}//${user}${this.host}${port}${this.pathname}${this.search}${this.hash}`;
  }
}

export default Url;
