/*
 * Describes requests to the gateway as data and turns each description into a scenario that can be
 * run. A run sets the fault, prepares the page, sends the request through a logging step and then
 * lifts the fault. Other scenario files use gatewayScenario and watch too, so a change to either
 * reaches beyond the list here.
 */
import type { GatewayRequestOptions, GatewayRequestParams, Step } from "../../../src/service/api";
import { trafficLimit } from "../../../src/service/gateway/middlewares/traffic-limit";
import { eraseCookie, readCookie } from "../../../src/shared/cookies";
import { mallDomain, marketplaceDomain } from "../../../src/shared/settings/sites";
import { type Log, type Scenario, setFault } from "./scenario";

interface GatewayScenario extends Omit<Scenario, "run"> {
  /** The server's time by default. */
  api?: string;
  /**
   * Spread over the defaults, so an entry can replace even the API's version.
   */
  params?: Partial<GatewayRequestParams>;
  options?: GatewayRequestOptions;
  /** A step that the page's client doesn't have by itself. */
  step?: Step;
  /** What the gateway does wrong in this scenario. */
  fault?: object;
  /** The part of URLs that the fault concerns; the API by default. */
  where?: string;
  prepare?(): void;
}

const scenarios: GatewayScenario[] = [
  {
    title: "First call",
    about: "Without a token. The gateway refuses it and hands one out; the second send is signed with that.",
    // A cookie is only erased under the domain that it was set for, so the domain has to be named.
    prepare: () => eraseCookie("_m_h5_tk", { domain: marketplaceDomain }),
  },
  {
    title: "Old token",
    about: "The gateway finds the token too old and sends a new one along.",
    fault: { refusal: "oldToken", times: 1 },
  },
  {
    title: "Robot check",
    about: "The verification page opens; the request goes out again with the pass that it gives.",
    // With a pass from an earlier run the check might not appear, so the pass goes first.
    prepare: () => eraseCookie("x5sec", { domain: marketplaceDomain }),
    fault: { refusal: "robotCheck" },
  },
  {
    title: "Flood check",
    about: "The page leaves for the gateway's check and can come back from there.",
    options: { AntiFlood: true, AntiFloodReferer: location.href },
    fault: { refusal: "floodCheck", times: 1 },
  },
  {
    title: "Turned away",
    about: "Too many visitors: the page leaves for the limit page, as its caller has asked.",
    options: { LimitFlood: { redirect: true } },
    step: trafficLimit,
    fault: { refusal: "trafficLimit", times: 1 },
  },
  {
    title: "Empty response",
    about: "A response without a result is asked for again, three times at most.",
    fault: { refusal: "nothing" },
  },
  { title: "JSON", about: "By XHR in place of a script.", params: { dataType: "json" } },
  { title: "POST", about: "The data travels as a form.", params: { type: "post", data: { size: 3 } } },
  {
    title: "Another site's gateway",
    about: "Its cookies are out of reach, so the token travels in the responses.",
    params: { dataType: "json" },
    options: { mainDomain: mallDomain },
  },
  {
    title: "Dead gateway",
    about: "No response within two seconds.",
    params: { timeout: 2000 },
    fault: { silent: "hang" },
  },
];

/** A scenario that is one request to the gateway. */
export function gatewayScenario(scenario: GatewayScenario): Scenario {
  const { title, about, api = "gatx.common.getTimestamp", params, options, step, fault, prepare } = scenario;
  return {
    title,
    about,
    async run(log) {
      // The default gatx.common.getTimestamp gives /h5/gatx.common.gettimestamp. An entry's own
      // where wins, as for a fault on the app's bridge.
      const where = scenario.where ?? `/h5/${api.toLowerCase()}`;
      // Sent even without a fault: that clears one left by a run whose page went away before its
      // finally block.
      await setFault(where, fault);
      // Comes after the wait for the fault, right before the request, so that little can undo it
      // in between.
      prepare?.();
      try {
        const request = window.lib!.gatx!({ api, v: "1.0", ...params }).use(watch(log));
        if (step) request.use(step);
        // A fresh object for each run, since the entry's options are used again when the button is
        // pressed again.
        const response = await request.request({ ...options });
        return `${response?.ret[0]} ${JSON.stringify(response?.data)}`;
      } finally {
        // Lifts the fault whether the request succeeds or throws, so that the next scenario starts
        // with a working gateway.
        if (fault) await setFault(where);
      }
    },
  };
}

export const gatewayScenarios = scenarios.map(gatewayScenario);

/** Logs every send of a request and of every response. */
export function watch(log: Log): Step {
  // Has to be a plain function: the client gives it the request as this, which an arrow function
  // would not see.
  return function (next) {
    const { token, H5Request, getJSONP, postJSON, CDR } = this.options;
    // H5Request means the web, where getJSONP is asked before postJSON and XHR is what remains.
    // Without it the app's bridge does the sending.
    const channel = H5Request ? (getJSONP ? "JSONP" : postJSON ? "POST" : "XHR") : "an app's bridge";
    const signed = token ? `signed with token ${token.slice(0, 8)}…` : "without a token";
    log(`Sent by ${channel}, ${signed}`, "sent");
    // Reads the options again, because the response is only there once the later steps are done.
    // If they reject, no response is logged and the error goes on to the caller.
    return next().then(() => {
      const { ret, retType } = this.options.retJson!;
      // The client keeps its token under another cookie name when CDR is set. Showing it after the
      // response tells whether a new one came along.
      const cookie = readCookie(CDR ? "_m_h5_c" : "_m_h5_tk");
      log(`Response: ${String(ret) || "empty"} (class ${retType}); token now ${cookie?.slice(0, 8)}…`);
    });
  };
}
