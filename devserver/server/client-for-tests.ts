import { once } from "node:events";
import { type IncomingMessage, request } from "node:http";
import { buffer } from "node:stream/consumers";
import { afterAll, afterEach, beforeAll } from "vitest";
import { Marketplace } from "../marketplace.ts";

interface RequestOptions {
  /** Default: POST with a body, else GET. */
  method?: string;
  headers?: Record<string, string | undefined>;
  body?: string;
}

/** A marketplace for the tests of one file, without a browser. It is reset after each test. */
export function startMarketplace({ localNames = false } = {}) {
  const marketplace = new Marketplace(localNames);
  beforeAll(() => marketplace.start());
  afterEach(() => marketplace.reset());
  afterAll(() => marketplace.stop());

  /** Requests "host/path" as it is written, and follows no redirect. */
  async function send(
    hostAndPath: string,
    { body, method = body ? "POST" : "GET", headers }: RequestOptions = {},
  ) {
    const [host, path] = hostAndPath.split(/(\/.*)/);
    const options = {
      host: "127.0.0.1",
      port: marketplace.port,
      method,
      path,
      headers: { host, ...headers },
    };
    const [response]: IncomingMessage[] = await once(request(options).end(body), "response");
    const bytes = await buffer(response!);
    return { status: response!.statusCode, headers: response!.headers, bytes, body: bytes.toString() };
  }

  return { marketplace, send };
}
