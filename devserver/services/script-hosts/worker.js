// Puts one host's globals into this worker, and runs a script in it. Native calls become records at
// /-/container/log/<name>; requests go out as they are.
const query = new URLSearchParams(location.search);
const appId = "2021";

let lastCall = Promise.resolve();

/** An object whose functions the app takes in, one after the other. */
function nativeObject(objectName, names) {
  const log = (name, args) => {
    const request = { method: "POST", body: JSON.stringify({ args }) };
    lastCall = lastCall.then(() => fetch(`/-/container/log/${objectName}.${name}`, request)).catch(() => {});
  };
  return Object.fromEntries(names.map((name) => [name, (...args) => log(name, args)]));
}

function engine(container) {
  const modules = {
    Gavello: nativeObject("Gavello", [
      ...["customAdvance", "commitgvlq", "enterEvent", "updatePageGvlqparam", "updateNextPageGvlqparam"],
      ...["skipPage", "pageAppear", "pageDisAppear", "setExposureView"],
    ]),
    keyboard: container && nativeObject("keyboard", ["hideKeyboard"]),
  };
  return {
    NatyxEnvironment: { platform: "android" },
    __natyx_options__: { natyx: { config: { container } } },
    __natyx_require__: (name) => modules[name],
  };
}

/** Only a request without any response fails: an error status is the caller's to notice. */
function request({ url, method, headers, data, timeout, success, fail }) {
  const body = typeof data === "object" ? new URLSearchParams(data) : data;
  fetch(url, { method, headers, body, signal: AbortSignal.timeout(timeout) })
    .then(async (response) => ({ statusCode: response.status, data: await response.text() }))
    .then(success, (error) => fail({ errorMessage: error.message }));
}

/** `name` is the host's global; `app` is what its system information calls it. */
function miniProgram(name, app, more = { request }) {
  const storage = new Map();
  const system = { app, version: "10.3.0", platform: "Android", screenWidth: 390, screenHeight: 844 };
  const host = {
    canIUse: (feature) => feature in host,
    getSystemInfo: ({ success }) => setTimeout(success, 0, system),
    getAccountInfoSync: () => ({ miniProgram: { appId, version: "1.0.0" } }),
    getLaunchOptionsSync: () => ({ query: Object.fromEntries(query) }),
    getStorage: ({ key, success, fail }) =>
      storage.has(key)
        ? setTimeout(success, 0, { data: storage.get(key) })
        : setTimeout(fail, 0, { error: 11 }),
    setStorage: ({ key, data }) => storage.set(key, data),
    ...more,
  };
  return { [name]: host, getCurrentPages: () => [{ route: "pages/index/index" }] };
}

const hosts = {
  natyx: () => engine(),
  "natyx-in-mini-app": () => engine("rotemba"),
  "marketplace-app": () => ({
    ...miniProgram("my", "VNDQ", { request, ...nativeObject("my", ["callGavello", "call"]) }),
    navigator: { swuserAgent: "OrvqApp(VNDQ/10.30.0)" },
  }),
  "payment-app": () => ({
    ...miniProgram("my", "coinvera", { httpRequest: request }),
    navigator: { userAgent: "OrvqApp(CVQ/10.3.0)" },
  }),
  wx: () => miniProgram("wx", "Weixin"),
  tt: () => miniProgram("tt", "Toutiao"),
  swan: () => miniProgram("swan", "SWAN"),
};

for (const [name, value] of Object.entries(hosts[query.get("as")]()))
  Object.defineProperty(self, name, { value });
importScripts(query.get("script"));
postMessage("started");
