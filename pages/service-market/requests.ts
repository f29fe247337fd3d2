import { asRecord } from "../../src/shared/values/objects";

const timeoutMs = 10_000;

export const request = async (method: string, url: string, data?: string | object) =>
  asRecord(await jQuery.ajax(url, { method, data, dataType: "json", timeout: timeoutMs }));
