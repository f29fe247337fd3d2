import { expect, test } from "vitest";
import { openLayer } from "../layer-for-tests";

test.each([
  ["", ["isWeb"]],
  ["skyvale/9.1 OrvqApp(VNDQ/1.0)", ["isSkyvale"]],
  ["CoinveraClient/10.3", ["isCoinvera"]],
  ["orvqapp(lmr-pd/2.0)", ["isLumeriaPad"]],
  ["OrvqApp(LMR/5.29.9)", ["isLumeria"]],
  ["OrvqApp(LMR/5.30.0)", ["isLumeria", "isLumeria2"]],
  ["OrvqApp(LMR/5.100)", ["isLumeria", "isLumeria2"]],
  ["OrvqApp(VNDQ/10.2.0) breezel", ["isVendaro"]],
  ["OrvqApp(VNDQ-PD/1.0)", ["isVendaroPad"]],
  ["OrvqApp(PRLQ/1.0", ["isPakkit"]],
  ["OrvqApp(WAVURO/1.0) Breezel/8.5.0", ["isBreezel"]],
])("an agent with %j is recognised", (token, flags) => {
  window._ORVQ_HYBRID_LOAD_SYNC = true;
  const orvq = openLayer(`Mozilla/5.0 ${token}`);
  expect(Object.keys(orvq).filter((name) => /^is/.test(name) && orvq._resolvePath(name) === true)).toEqual(
    flags,
  );
  const key = flags.at(-1)!.replace(/^is./, (start) => start[2]!.toLowerCase());
  const bridge = `//g.orvqcdn.com/hybrid/api/4.0.53/platform/${key}-bridge.js`;
  expect(orvq.cfgres).toEqual(token ? [bridge] : undefined);
});
