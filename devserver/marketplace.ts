import { createHash } from "node:crypto";
import { readdirSync } from "node:fs";
import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { fromLocalHost, toLocalHosts } from "../build/local-hosts.ts";
import { root } from "../build/paths.ts";
import { compress } from "./compress.ts";
import { Faults } from "./faults.ts";
import { Records } from "./records.ts";
import { Content } from "./server/content.ts";
import type { Answer, Call, Service } from "./service.ts";

const types: Record<string, string> = {
  html: "text/html; charset=utf-8",
  js: "text/javascript; charset=utf-8",
  css: "text/css; charset=utf-8",
  json: "application/json; charset=utf-8",
  text: "text/plain; charset=utf-8",
  svg: "image/svg+xml",
  gif: "image/gif",
};

/** Every service that the pages talk to, on one port of this machine, told apart by host name. */
export class Marketplace {
  readonly content: Content;
  readonly records = new Records();
  readonly faults = new Faults();
  private server!: Server;
  private services: Service[] = [];

  /**
   * With local names, pages are for ordinary browsers: hosts are named `www.vendaro.localhost:<port>`.
   * Without, they keep the deployment's names, and the browser has to be told to find them here.
   */
  constructor(readonly localNames = false) {
    this.content = new Content(() => (localNames ? this.port : undefined));
  }

  get port() {
    return (this.server.address() as AddressInfo).port;
  }

  async start(port = 0) {
    const folder = join(root, "devserver", "services");
    const names = readdirSync(folder).flatMap((file) => /^([^.]+)\.ts$/.exec(file)?.[1] ?? []);
    this.services = await Promise.all(
      names
        .sort()
        .map(async (name) => ((await import(`./services/${name}.ts`)) as { service: Service }).service),
    );
    this.server = createServer((request, response) => this.serve(request, response));
    await new Promise<void>((resolve, reject) => {
      this.server.once("error", reject).listen(port, resolve);
    });
    return this;
  }

  async stop() {
    this.server.closeAllConnections();
    await new Promise((resolve) => this.server.close(resolve));
  }

  /** The address under which a browser on this machine opens one of the deployment's addresses. */
  address(host: string, path = "/") {
    return this.localNames ? `http://${toLocalHosts(host, this.port)}${path}` : `http://${host}${path}`;
  }

  private async serve(request: IncomingMessage, response: ServerResponse) {
    try {
      const call = await readCall(request);
      const answer = await this.faults.around(call, () => this.answer(call));
      if (answer === "hang") return;
      if (answer === "drop") request.socket.destroy();
      else this.send(call, answer, response);
    } catch (error) {
      console.error(error);
      response.writeHead(500, { "content-type": types.text }).end(String((error as Error)?.stack ?? error));
    }
  }

  private async answer(call: Call): Promise<Answer> {
    const { hostname } = call.url;
    for (const service of this.services) {
      if (!service.hosts.includes(hostname) && !service.hosts.includes("*")) continue;
      const answer = await service.handle(call, this);
      if (answer) return answer;
    }
    return { status: 404, type: "text", body: `Nothing answers at ${call.url.host}${call.url.pathname}` };
  }

  private send(call: Call, answer: Answer, response: ServerResponse) {
    const type = types[answer.type ?? ""] ?? answer.type ?? types.text!;
    let body = answer.body ?? "";
    if (typeof body === "string" && this.localNames && !answer.asIs) {
      body = toLocalHosts(body, this.port);
    }
    const headers: Record<string, string | string[]> = {
      "content-type": type,
      "cache-control": answer.keep ? "public, max-age=31536000" : "no-store",
      "timing-allow-origin": "*",
      ...answer.headers,
    };
    if (typeof body === "string" && body.length > 500) {
      headers.vary = "Accept-Encoding";
      const compressed = compress(body, String(call.headers["accept-encoding"] ?? ""), answer.keep);
      if (compressed) {
        headers["content-encoding"] = compressed.encoding;
        body = compressed.body;
      }
    }
    headers.etag = `"${createHash("md5").update(body).digest("base64url")}"`;
    if (call.headers["if-none-match"] === headers.etag && !answer.status) {
      response.writeHead(304, headers).end();
      return;
    }
    headers["content-length"] = String(Buffer.byteLength(body));
    response.writeHead(answer.status ?? 200, headers).end(call.method === "HEAD" ? undefined : body);
  }
}

async function readCall(request: IncomingMessage): Promise<Call> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk as Buffer);
  const host = fromLocalHost(request.headers.host ?? "localhost");
  const cookies: Record<string, string> = {};
  for (const pair of (request.headers.cookie ?? "").split("; ")) {
    const at = pair.indexOf("=");
    if (at > 0) cookies[pair.slice(0, at)] ??= pair.slice(at + 1);
  }
  return {
    url: new URL(`http://${host}${request.url}`),
    method: request.method ?? "GET",
    headers: request.headers,
    cookies,
    body: Buffer.concat(chunks).toString(),
  };
}
