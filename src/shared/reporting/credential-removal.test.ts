import { expect, test } from "vitest";
import { withoutSecretHeaders, withoutSecrets } from "./credential-removal";

const signIn = { user: "an 商", loginPassword: "p&w=1", deep: [{ accessToken: { id: 1 } }] };
const safeSignIn = { user: "an 商", loginPassword: "", deep: [{ accessToken: "" }] };

test.each([
  ["pairs", "a=1&userPwd=x%26y&b=2&PASSWORD=&client[secret]=z", "a=1&userPwd=&b=2&PASSWORD=&client[secret]="],
  ["a query", "?token=abc&a=%", "?token=&a=%"],
  ["JSON", JSON.stringify(signIn), JSON.stringify(safeSignIn)],
  ["a body as a JSON string", JSON.stringify("a=1&pwd=x"), JSON.stringify("a=1&pwd=")],
  [
    "JSON inside pairs",
    `v=1.0&data=${encodeURIComponent(JSON.stringify(signIn))}`,
    `v=1.0&data=${encodeURIComponent(JSON.stringify(safeSignIn))}`,
  ],
  ["a URL inside JSON", `{"next":"https://a.b/c?x=1&token=abc"}`, `{"next":"https://a.b/c?x=1&token="}`],
])("%s lose their secrets", (_, text, safe) => {
  expect(withoutSecrets(text)).toBe(safe);
});

test.each([
  `{ "id": 12345678901234567890, "msg": "token expired" }`,
  "a=1+%e5%95%86&msg=no+token",
  "The password = wrong",
  "<p class=a>Your token=1</p>",
  "token",
  "",
])("nothing changes in %s", (text) => {
  expect(withoutSecrets(text)).toBe(text);
});

test("headers that identify the visitor are left out", () => {
  const headers = {
    Accept: "*/*",
    AUTHORIZATION: "x",
    "proxy-authorization": "x",
    Cookie: "x",
    "X-Csrf-Token": "x",
  };
  expect(withoutSecretHeaders(headers)).toEqual({ Accept: "*/*" });
});
