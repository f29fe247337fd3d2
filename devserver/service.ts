import type { IncomingHttpHeaders } from "node:http";
import type { Refusal } from "./gateway/refusals.ts";
import type { Marketplace } from "./marketplace.ts";

/** A request, as the deployment's own host would see it: `npm start`'s local names are translated back. */
export interface Call {
  url: URL;
  method: string;
  headers: IncomingHttpHeaders;
  cookies: Record<string, string>;
  body: string;
  /** What the API gateway is to find wrong with it, as a fault asks for. */
  refusal?: Refusal;
}

export interface Answer {
  status?: number;
  /** Content type; "html", "js", "css", "json", "text", "svg" and "gif" stand for the usual ones. */
  type?: string;
  body?: string | Buffer;
  headers?: Record<string, string | string[]>;
  /** May the answer be kept by browsers? Default: no. */
  keep?: boolean;
  /** Host names in the body stand as they are, also when pages use local names. */
  asIs?: boolean;
}

/** One service of the marketplace. Each file in `services/` exports one as `service` and is found by itself. */
export interface Service {
  /** Host names that it answers on, taken from the settings; "*" for every host. */
  hosts: string[];
  /** Answers the request, or gives nothing when another service has to. */
  handle(call: Call, marketplace: Marketplace): Answer | undefined | Promise<Answer | undefined>;
}
