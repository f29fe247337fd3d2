import { toLocalHosts } from "../build/local-hosts.ts";
import { isAllowed } from "./server/access.ts";
import { createCertificate } from "./server/certificate.ts";
import { Content } from "./server/content.ts";
import { Faults } from "./server/faults.ts";
import { type Listener, listen } from "./server/listen.ts";
import { Records } from "./server/records.ts";
import { readRequest, type ServiceRequest, siteOf } from "./server/request.ts";
import { type ServiceResponse, sendResponse, text } from "./server/response.ts";
import { Router } from "./server/router.ts";
import { loadServices, type Route, type Service } from "./server/service.ts";

/** Every service that the pages talk to, on one port of this machine, told apart by host name. */
export class Marketplace {
  readonly content: Content;
  readonly records = new Records();
  readonly faults = new Faults();
  readonly certificate = createCertificate();
  /** For measurements. It takes half a second for each page. */
  compressesLikeCdn = false;
  /** By the names of their folders. */
  services = new Map<string, Service>();
  /** For a test that has to see or change every response. */
  intercept?: (request: ServiceRequest, response: ServiceResponse) => ServiceResponse;

  private router = new Router();
  private addedRoutes = new Router();
  private states = new Map<object, unknown>();
  private listener?: Listener;

  /**
   * With local names, pages are for ordinary browsers: hosts are named `www.vendaro.localhost:<port>`.
   * Without, they keep their production names, and the browser has to be told to find them here.
   */
  constructor(readonly localNames = false) {
    this.content = new Content(localNames ? () => this.port : undefined);
  }

  get port() {
    if (!this.listener) throw new Error("The marketplace has not been started.");
    return this.listener.port;
  }

  /** The port that local names carry. */
  get localPort() {
    return this.localNames ? this.port : undefined;
  }

  /** How many connections are open. */
  get connections() {
    return this.listener?.connections() ?? 0;
  }

  /** Fails when two services, or a service and a page, claim the same URLs. */
  async start(port = 0, networkInterface = "127.0.0.1") {
    this.services = await loadServices();
    this.router = new Router();
    for (const [name, { routes = [] }] of this.services) {
      const list = typeof routes === "function" ? await routes(this) : routes;
      for (const route of list) this.router.add(route, `services/${name}`);
    }
    this.listener = await listen(port, networkInterface, this.certificate, async (incoming, outgoing) => {
      if (!isAllowed(incoming.headers, this.localNames)) {
        outgoing.writeHead(403).end("The marketplace serves only its own hosts and pages.");
        return;
      }
      const request = await readRequest(incoming);
      const response = await this.faults.apply(request, () => this.respond(request));
      if (response === "drop") incoming.socket.destroy();
      else if (response !== "hang") {
        const sent = this.intercept?.(request, response) ?? response;
        sendResponse(request, sent, outgoing, this);
      }
    });
    return this;
  }

  async stop() {
    await this.listener?.close();
  }

  /** Forgets all that visitors and tests have done. */
  reset() {
    this.faults.clear();
    this.records.clear();
    this.states.clear();
    this.addedRoutes = new Router();
  }

  /** This marketplace's instance of a class in which a service holds its state; made on first use. */
  state<State>(StateClass: new () => State): State {
    const known = this.states.get(StateClass);
    if (known instanceof StateClass) return known;
    const state = new StateClass();
    this.states.set(StateClass, state);
    return state;
  }

  /** A test's own route. Until the next reset it goes before all services, and before an equal earlier one. */
  addRoute(route: Route) {
    this.addedRoutes.override(route, "a test");
  }

  /** The URL under which a browser on this machine finds a production host and path. */
  urlOf(host: string, path = "/") {
    return `http://${this.localName(host)}${path}`;
  }

  /** The `Domain` of a cookie for the whole site that a request went to. */
  cookieDomain({ url }: ServiceRequest) {
    return this.localName(siteOf(url.hostname));
  }

  private localName(host: string) {
    return this.localNames ? toLocalHosts(host, this.port) : host;
  }

  private async respond(request: ServiceRequest): Promise<ServiceResponse> {
    for (const { edge } of this.services.values()) {
      const response = await edge?.(request, this);
      if (response) return response;
    }
    for (const { route, params } of [...this.addedRoutes.match(request), ...this.router.match(request)]) {
      const response = await route.handle({ ...request, params }, this);
      if (response) return response;
    }
    return text(`Nothing is served at ${request.url.host}${request.url.pathname}`, { status: 404 });
  }
}
