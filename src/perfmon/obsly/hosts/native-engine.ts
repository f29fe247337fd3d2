import { engineModule } from "../../../platform/hosts/native-engine";
import { globalScope } from "../../../shared/runtime";
import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { randomUuid } from "../../../shared/values/random-ids";
import { encodeText } from "../../../shared/values/text-encoding";
import { mergeDefined } from "../../monitoring/log-record";
import type { HostAdapter } from "./adapter";

interface StreamModule {
  fetch(request: { method: string; url: string; headers: object; body: string }, onDone: () => void): void;
}

/** The engine has no cookies, no beacons and no unload: each record is posted at once. */
export const createNativeAdapter = (): HostAdapter => ({
  env: "natyx",
  root: globalScope,
  isHttps: false,
  getWid: randomUuid,
  bindUnloadEvent() {},

  send(uploadUrl, header, record) {
    const fields = mergeDefined(deviceFields(), bundleFields(), record, { w_frmid: this._frmId });
    const payload = {
      ...fields,
      // Under the names that the collector knows from browsers.
      fr: fields.natyx_os,
      rom: fields.natyx_os_ver,
      brand: fields.natyx_dev_md,
      model: fields.natyx_dev_md,
      browser: fields.natyx_app,
      bver: fields.natyx_app_ver,
      w_url: fields.natyx_bdl_name,
      w_send_mode: "natyxfetch",
    };
    const request = {
      method: "POST",
      url: uploadUrl + (this.browzo_param_str ? `?browzo_param_str=${this.browzo_param_str}` : ""),
      headers: { "obsly-header": encodeText(header) },
      body: encodeText(JSON.stringify(payload)),
    };
    engineModule<StreamModule>("stream").fetch(request, () => {});
  },
});

const engineConfig = () => globalScope.__natyx_options__?.natyx?.config ?? {};

function deviceFields() {
  const device = globalScope.NatyxEnvironment ?? {};
  const fromBrowser = asRecord(parseJson(engineConfig().browzo?.browzoParams));
  return {
    natyx_pf: device.platform,
    natyx_ver: device.natyxVersion,
    natyx_app: fromBrowser.pr ?? device.appName,
    natyx_app_ver: fromBrowser.ve ?? device.appVersion,
    natyx_os: device.osName,
    natyx_os_ver: device.osVersion,
    natyx_dev_md: device.deviceModel,
    dsp_w: device.deviceWidth,
    dsp_h: device.deviceHeight,
    net: fromBrowser.nw,
  };
}

function bundleFields() {
  const { bundleType, bundleUrl } = engineConfig();
  const isVue = !bundleType || bundleType === "Vue" || bundleType === "vue";
  // "unknow" is how the collector spells it.
  const url = isVue ? bundleUrl : globalScope.location?.href || bundleUrl || "unknow";
  return {
    natyx_bdl_url: url,
    natyx_bdl_type: isVue ? "Vue" : "Vyxa",
    natyx_bdl_name: (url ?? "")
      .replace(/[?#].*/, "")
      .replace(/.*\//, "")
      .replace(/\.[^.]*$/, ""),
  };
}
