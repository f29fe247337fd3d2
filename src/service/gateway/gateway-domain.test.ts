/*
 * Tables of host names show which gateway host a page calls and which domain its cookies are
 * shared under.
 */
import { expect, test } from "vitest";
import { cookieDomain, gatewayDomain } from "./gateway-domain";

// A host outside the known domains falls back to the marketplace's "m" gateway. On the test domain
// "x" becomes "waptest", and with that the prefix becomes "acs".
test.each([
  ["www.vendaro.com", "h5api.m.vendaro.com"],
  ["vendaro.com", "h5api.m.vendaro.com"],
  ["a.wapa.lumeria.com", "h5api.wapa.lumeria.com"],
  ["h5.m.lumeriaglobal.com", "h5api.m.lumeriaglobal.com"],
  ["waptest.lumeria.com", "h5api.waptest.lumeria.com"],
  ["x.daily.vendaro-test.com", "acs.waptest.vendaro-test.com"],
  ["wapa.vendaro-test.com", "h5api.wapa.vendaro-test.com"],
  ["demo.vendaro-test.com", "h5api.demo.vendaro-test.com"],
  ["demo.vendaro.com", "h5api.m.vendaro.com"],
  ["mosaiko.orvqgroup.com", "h5api.mosaiko.orvqgroup.com"],
  ["www.example.org", "h5api.m.vendaro.com"],
  ["", "h5api.m.vendaro.com"],
])("pages of %s call %s", (host, gateway) => {
  const { prefix, subDomain, mainDomain } = gatewayDomain(host);
  expect(`${prefix}.${subDomain}.${mainDomain}`).toBe(gateway);
});

test.each([
  ["www.m.vendaro.com", /./, "vendaro.com"],
  ["a.b.hk", /./, "a.b.hk"],
  ["c.a.b.hk", /./, "a.b.hk"],
  ["c.a.b.hk", /tropika/, "b.hk"],
  ["www.tropika.co.id", /tropika/, "tropika.co.id"],
  ["www.shop.de", /./, "shop.de"],
  ["www.m.shop.de", /tropika/, "shop.de"],
  ["www.workshop.de", /./, "www.workshop.de"],
])("%s shares its cookies under a domain", (host, nationalHosts, domain) => {
  expect(cookieDomain(host, nationalHosts, "shop.de")).toBe(domain);
});
