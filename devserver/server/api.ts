// All that a service needs of the server.
export type { Marketplace } from "../marketplace.ts";
export type { RecordFields } from "./collector-record.ts";
export type { Fault } from "./faults.ts";
export { decodeWithGokey, type RecordFilter, type RecordFormat } from "./records.ts";
export { formOf, jsonOf, type ServiceRequest, siteOf } from "./request.ts";
export {
  corsHeaders,
  escapeHtml,
  file,
  html,
  json,
  jsonp,
  redirect,
  type ServiceResponse,
  script,
  text,
} from "./response.ts";
export type { Route, Service } from "./service.ts";
