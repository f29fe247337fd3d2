import { asRecord } from "../../src/shared/values/objects";

const timeoutMs = 10_000;

export const request = async (method: string, url: string, data?: string | object) =>
  asRecord(await jQuery.ajax(url, { method, data, dataType: "json", timeout: timeoutMs }));

/** Any other failure leaves open whether the service has done its work. */
export const isRefusal = ({ status }: JQuery.jqXHR) => status >= 400 && status < 500;
