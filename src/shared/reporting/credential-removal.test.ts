import { expect, test } from "vitest";
import { withoutSecretHeaders, withoutSecretInputs, withoutSecrets } from "./credential-removal";

const signIn = { user: "an 商", loginPassword: "p&w=1", deep: [{ accessToken: { id: 1 } }] };
const safeSignIn = { user: "an 商", loginPassword: "", deep: [{ accessToken: "" }] };

test.each([
  ["pairs", "a=1&userPwd=x%26y&b=2&PASSWORD=&client[secret]=z", "a=1&userPwd=&b=2&PASSWORD=&client[secret]="],
  ["a query", "?token=abc&a=%", "?token=&a=%"],
  ["a fragment", "https://a.b/c#access_token=abc&a=1", "https://a.b/c#access_token=&a=1"],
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
  "https://a.b/forgot-password?from=home",
  "token",
  "",
])("nothing changes in %s", (text) => {
  expect(withoutSecrets(text)).toBe(text);
});

test("markup loses the values of secret fields", () => {
  const form = (value: string) =>
    `<input title="a>b" type="password" value="${value}"><input value="${value}" name="_token"><input value="tea">`;
  expect(withoutSecretInputs(form("x"))).toBe(form(""));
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
