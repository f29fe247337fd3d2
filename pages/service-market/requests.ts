const timeoutMs = 10_000;

export const request = <Response>(method: string, url: string, data?: string | object) =>
  Promise.resolve<Response>(jQuery.ajax(url, { method, data, dataType: "json", timeout: timeoutMs }));
