import { compareVersions } from "../../shared/values/versions";

const minKernelVersion = "2.13.2.37";

/** Is the kernel of the group's browser one of those that record errors, calls and timings themselves? */
export function hasMonitoringKernel() {
  const version = /BRKQ\/([\d.]+)/.exec(navigator.userAgent)?.[1];
  return !!version && compareVersions(version, minKernelVersion) >= 0;
}
