// The payment app's mini-program framework takes the SDK's calls from its mini-programs, and asks this
// adapter what to send for each. It installs the handler itself.
export { isDebug, statoraDebugLog } from "./debug-log";
export { StatoraRotembaFrelmo } from "./handler";
