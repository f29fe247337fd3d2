import { atPercent } from "../../../shared/reporting/sampling";
import { type CloudControl, moduleOptions, validSettings } from "./cloud-control";
import type { Config } from "./config";
import { debug } from "./log";
import type { YesNo } from "./records";
import type { Sdk } from "./sdk";

/** "pv" is the master: without it no module reports. */
export type Module = keyof typeof moduleOptions;
export type ModuleStates = Record<Module, YesNo>;

const moduleNames = Object.keys(moduleOptions) as Module[];

/** Which modules report on this page. It is decided once. */
export class Sampling {
  isDecided = false;

  private modules = {
    pv: { isOn: true, rate: 100, isDrawn: true },
    error: { isOn: true, rate: 100, isDrawn: true },
    api: { isOn: true, rate: 30, isDrawn: true },
    perf: { isOn: true, rate: 10, isDrawn: true },
    blank: { isOn: false, rate: 10, isDrawn: true },
  };

  /** In percent. */
  rate(module: Module) {
    return this.modules[module].rate;
  }

  state(module: Module): YesNo {
    return [this.modules.pv, this.modules[module]].every(({ isOn, isDrawn }) => isOn && isDrawn) ? "Y" : "N";
  }

  decide(sdk: Sdk, fetched?: CloudControl) {
    if (this.isDecided) return debug("已经ready to send");
    this.isDecided = true;
    const settings = sdk.config.enableRemoteConfig && validSettings(sdk, fetched);
    if (settings) this.applyCloudControl(settings);
    else this.applyLocal(sdk.config.sampleConfig);

    const states = {} as ModuleStates;
    for (const module of moduleNames) states[module] = this.state(module);
    sdk.bus.emit("after_sampling", states);
    debug("当前模块采样状态", states);
  }

  private applyCloudControl({ actions }: CloudControl) {
    for (const { opt, set } of actions) {
      for (const module of moduleNames) {
        if (opt === moduleOptions[module].switch) this.modules[module].isOn = !!set;
        if (opt === moduleOptions[module].rate) this.setRate(module, set);
      }
    }
    debug("启用云控采样策略");
  }

  private applyLocal(sampleConfig: Config["sampleConfig"]) {
    for (const module of ["pv", "api", "error", "perf"] as const) {
      const { enable, sampleRate } = module === "pv" ? sampleConfig : sampleConfig.rules[module];
      this.modules[module].isOn = enable;
      this.setRate(module, sampleRate);
    }
    debug("启用本地采样策略");
  }

  private setRate(module: Module, percent: unknown) {
    const rate = Number(percent);
    Object.assign(this.modules[module], { rate, isDrawn: atPercent(rate) });
  }
}
