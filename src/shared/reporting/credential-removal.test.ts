import { expect, test } from "vitest";
import { cleanRecord, withoutSecretFields, withoutSecretHeaders, withoutSecrets } from "./credential-removal";

const signIn = { user: "an 商", loginPassword: "p&w=1", deep: [{ accessToken: { id: 1 } }] };
const safeSignIn = { user: "an 商", loginPassword: "", deep: [{ accessToken: "" }] };
const jwt = "eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIxIn0.c2ln-bmF0dXJl";

test.each([
  ["pairs", "a=1&userPwd=x%26y&b=2&PASSWORD=&client[secret]=z", "a=1&userPwd=&b=2&PASSWORD=&client[secret]="],
  ["a form that isn't encoded", "pwd=a b;c#d'e&b=2", "pwd=&b=2"],
  ["a query", "?token=abc&a=%", "?token=&a=%"],
  ["a fragment", "https://a.b/c#access_token=abc&a=1", "https://a.b/c#access_token=&a=1"],
  ["a URL before its fragment", "https://a.b/c?ticket=T-1#/cart", "https://a.b/c?ticket=#/cart"],
  ["a URL with its own session", "https://a.b/c;jsessionid=A1?a=1", "https://a.b/c;jsessionid=?a=1"],
  ["a URL with a password", "https://me:p@w@a.b/c", "https://@a.b/c"],
  ["a sign-in's URL", "/back?code=4/0Ab&st=T1&state=s&sid=aa", "/back?code=&st=&state=s&sid="],
  ["cookies", "lang=zh; _m_h5_tk=a1_2; _m_h5_tk_enc=b1; a=b", "lang=zh; _m_h5_tk=; _m_h5_tk_enc=; a=b"],
  ["JSON", JSON.stringify(signIn), JSON.stringify(safeSignIn)],
  ["a body as a JSON string", JSON.stringify("a=1&pwd=x"), JSON.stringify("a=1&pwd=")],
  [
    "JSON inside pairs",
    `v=1.0&data=${encodeURIComponent(JSON.stringify(signIn))}`,
    `v=1.0&data=${encodeURIComponent(JSON.stringify(safeSignIn))}`,
  ],
  ["a URL inside JSON", `{"next":"https://a.b/c?x=1&token=abc"}`, `{"next":"https://a.b/c?x=1&token="}`],
  [
    "JSON that was cut",
    `{"a":1,"body":"{\\"pwd\\":\\"x\\",\\"b\\":2}","token":"ab\\"c`,
    `{"a":1,"body":"{\\"pwd\\":\\"\\",\\"b\\":2}","token":"`,
  ],
  [
    "JSON in which a secret's name is also a value",
    '{"grant_type":"password","user":"an","password":"x","a":{"grant_type":"token","token":"y"}}',
    '{"grant_type":"password","user":"an","password":"","a":{"grant_type":"token","token":""}}',
  ],
  ["JSON that was cut in a sign", '{"a":1,"token":"ab\\', '{"a":1,"token":"\\'],
  [
    "JSON in a URL, with an apostrophe",
    "/?data=%7B%22pwd%22%3A%22it's%20x%22%2C%22a%22%3A%22it's%22%7D",
    "/?data=%7B%22pwd%22%3A%22%22%2C%22a%22%3A%22it's%22%7D",
  ],
  [
    "JSON in a message",
    `Refused: {"pin":1234,"token":{"id":"x"},"a":1} at 7`,
    `Refused: {"pin":"","token":"","a":1} at 7`,
  ],
  [
    "a message",
    "GET https://a.b/?token=abc, failed: 500 (token: a1b2c3)",
    "GET https://a.b/?token=, failed: 500 (token: )",
  ],
  [
    "a stack",
    "at f (https://a.b/c?st=T1:10:5)\n at g ?pwd=a:1:2x",
    "at f (https://a.b/c?st=:10:5)\n at g ?pwd=",
  ],
  [
    "header lines",
    "accept: */*\r\nauthorization: Basic YTpi\r\ncookie: a=b; c=d",
    "accept: */*\r\nauthorization: \r\ncookie: ",
  ],
  ["a URL with a token", "git clone https://ghp_x1@a.b/c", "git clone https://@a.b/c"],
  [
    "a multipart body",
    '--b1\r\nContent-Disposition: form-data; name="password"\r\n\r\nmy "p"\r\n--b1\r\nContent-Disposition: form-data; name="a"\r\n\r\n1',
    '--b1\r\nContent-Disposition: form-data; name="password"\r\n\r\n\r\n--b1\r\nContent-Disposition: form-data; name="a"\r\n\r\n1',
  ],
  [
    "a path",
    "/token/s3cr3tV4lue9XyZ1234?a, /reset-password/3f2504e0-4f89-11d3-9a0c, /password/reset/aB_cDeFg-h1Jk?b",
    "/token/?a, /reset-password/, /password/reset/?b",
  ],
  [
    "a link from a letter",
    "/verify/aB_cDeFg-h1Jk?b /session/3f2504e04f89/cart /confirm-email/x1y2z3a4b5c6 /auth/x1y2z3a4b5c6",
    "/verify/?b /session/ /confirm-email/ /auth/",
  ],
  [
    "keys and codes by other names",
    "?sessionKey=a&credentials=b&assertion=c&otpCode=d&connect.sid=e&cardCvc=123&auth_key=f&vcode=g&oldPass=h&payPin=1",
    "?sessionKey=&credentials=&assertion=&otpCode=&connect.sid=&cardCvc=&auth_key=&vcode=&oldPass=&payPin=",
  ],
  [
    "a secret of many levels",
    'Refused: {"token":{"a":[{"b":"}"}],"c":"x"},"id":12345678901234567890}',
    'Refused: {"token":"","id":12345678901234567890}',
  ],
  [
    "a file in a multipart body",
    'name="token"\r\nContent-Type: text/plain\r\n\r\nabc\r\n--b1--',
    'name="token"\r\nContent-Type: text/plain\r\n\r\n\r\n--b1--',
  ],
  [
    "base64",
    `?s=${btoa('{"token":"abc"}')}&next=${btoa("https://a.b/?st=abc").replace(/=/g, "")}&a=1`,
    "?s=***&next=***&a=1",
  ],
  ["XML", "<user><password>hunter2x</password></user>", "<user><password></password></user>"],
  ["a prose answer", "token = a1b2c3, the password is hunter2x", "token = , the password is "],
  ["a prose complaint", "Invalid token aB_cDeFg-h1Jk, try again", "Invalid token , try again"],
  ["a quoting complaint", 'Invalid token "aB_cDeFg-h1Jk", try again', 'Invalid token "", try again'],
  ["Chinese prose", "您的验证码是847291，密码：hunter2x", "您的验证码是，密码："],
  ["a text message", "您的验证码为：847291，密码为hunter2x", "您的验证码为：，密码为"],
  ["lists", "?token[]=a&ticket[0]=b&c[]=d", "?token[]=&ticket[0]=&c[]=d"],
  [
    "JSON from servers that escape",
    '{"next":"/x?token\\u003dabc\\u0026a\\u003d1"}',
    '{"next":"/x?token\\u003d\\u0026a\\u003d1"}',
  ],
  [
    "JSON in scripts",
    '"{\\u0022newPass\\u0022:\\u0022a b\\u0022,\\u0022pin\\u0022:12345,\\u0022a\\u0022:1}"',
    '"{\\u0022newPass\\u0022:\\u0022\\u0022,\\u0022pin\\u0022:\\u0022\\u0022,\\u0022a\\u0022:1}"',
  ],
  ["a basic sign-in", "Basic dXNlcjpwYXNzd29yZA== refused", "Basic *** refused"],
  ["tokens without a name", `signed ${jwt} by Bearer a1.b2`, "signed *** by Bearer ***"],
  ["the gateway's token", '{"c":"5f2a8b1c9d_1700000000000;0a1b2c3d4e5f","ret":[]}', '{"c":"***","ret":[]}'],
  ["a picture", "sent data:image/png;base64,iVBORw0KGgo= at 3", "sent data:image/png;base64, at 3"],
  ["a failed picture", "data:image/gif;base64,R0lGODlhAQ== 获取失败", "data:image/gif;base64, 获取失败"],
  [
    "fields in markup",
    `<input title="a>b" type="password" value="x"><input value="x" name="_token"><input value="tea">`,
    `<input title="a>b" type="password" value=""><input value="" name="_token"><input value="tea">`,
  ],
  [
    "metas",
    `<meta name="csrf-token" content="x"><meta name="a" content="b">`,
    `<meta name="csrf-token" content=""><meta name="a" content="b">`,
  ],
  [
    "markup as a JSON string",
    JSON.stringify(`<input type='password' value='a b'><p title="c" data-token="x">`),
    JSON.stringify(`<input type='password' value=''><p title="c" data-token="">`),
  ],
  [
    "attributes",
    `<p data-token="x" data-a="{&quot;st&quot;:&quot;x&quot;,&quot;b&quot;:1}">`,
    `<p data-token="" data-a="{&quot;st&quot;:&quot;&quot;,&quot;b&quot;:1}">`,
  ],
  [
    "scripts",
    `<script>a={token:'x',b:1};setToken("x");a.pwd = "x"</script>`,
    `<script>a={token:'',b:1};setToken("");a.pwd = ""</script>`,
  ],
])("%s lose their secrets", (_, text, safe) => {
  expect(withoutSecrets(text)).toBe(safe);
  // On its way a record may pass twice.
  expect(withoutSecrets(safe)).toBe(safe);
});

test("a URL inside URLs loses its secrets, however often it was encoded", () => {
  const nested = (token: string) =>
    Array.from({ length: 4 }).reduce<string>(
      (url) => `https://a.b/?x=1&next=${encodeURIComponent(url)}&y=2`,
      `https://a.b/?token=${token}&z=3`,
    );
  expect(withoutSecrets(nested("abc"))).toBe(nested(""));
  expect(withoutSecrets(encodeURIComponent(nested("abc")))).toBe(encodeURIComponent(nested("")));
  expect(withoutSecrets(nested("abc").slice(0, -40))).not.toContain("abc");
});

test.each([
  `{ "id": 12345678901234567890, "msg": "token expired" }`,
  "a=1+%e5%95%86&msg=no+token",
  "The password = wrong",
  '//*[@id="app"]/button',
  `Unexpected token '<', "<!DOCTYPE "... is not valid JSON`,
  "FAIL_SYS_TOKEN_EXOIRED::令牌过期",
  "https://a.b/forgot-password?from=home&spm=a1.b2.c3&scm=1007.1&passport=1&ticketType=train",
  "https://a.b/rules?st=1&code=404",
  `{"code":"ERR_HTTP2_PROTOCOL_ERROR","st":12.5,"sid":7}`,
  `{"code":"FAIL_BIZ_20231201_NO_STOCK","needPassword":true,"token":null}`,
  "https://a.b/search?q=basic+hoodie2xl&tab=all",
  "Basic shirt2024 white",
  "at getToken (https://a.b/token-utils/1.2.3/index.js:1:234)",
  "https://a.b/author/john-smith-2024-books/verified/tea-house-12",
  "https://a.b/activity/3f2504e04f89/session/winter-2024",
  "验证码是6位数字，密码长度为6-20位",
  `?s=${btoa('{"a":"商店"}'.replace(/[^\0-~]/g, "x"))}&next=${btoa("https://a.b/?a=1")}`,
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

test("of any object a plain copy without secrets can be logged", () => {
  const thrown = {
    config: {
      headers: { Authorization: "Bearer x", Accept: "*/*" },
      pairs: [
        ["X-Token", "x"],
        ["a", "b"],
      ],
      list: [{ name: "ticket", value: "x" }],
      data: '{"password":"x","a":1}',
    },
    code: 404,
    at: new Date(0),
    run() {},
  };
  expect(JSON.parse(JSON.stringify(withoutSecretFields(thrown)))).toEqual({
    config: {
      headers: { Authorization: "", Accept: "*/*" },
      pairs: [
        ["X-Token", ""],
        ["a", "b"],
      ],
      list: [{ name: "ticket", value: "" }],
      data: '{"password":"","a":1}',
    },
    code: 404,
    at: "1970-01-01T00:00:00.000Z",
  });
});

test("a record's own fields keep their names and values", () => {
  const record = {
    code: "4/0Ab12345678901234",
    sid: "s1",
    sessionId: "s1",
    st: "now",
    n: 0,
    url: "/?sid=s1",
    token: "x",
    extra: { sid: "s1" },
  };
  expect(cleanRecord(record)).toEqual({ ...record, url: "/?sid=", token: "", extra: { sid: "" } });
});

test("what has no end has no copy, and the work is bounded", () => {
  const endless = (): object => ({ toJSON: () => ({ a: endless(), b: endless() }) });
  const friends: any[] = Array.from({ length: 200 }, () => ({ toJSON: () => ({ ...friends }) }));
  for (const value of [endless(), friends]) expect(withoutSecretFields(value)).toBeUndefined();
  expect(withoutSecretFields({ file: new Uint8Array(1e8), a: 1 })).toEqual({ a: 1 });
  expect(withoutSecretFields(Array.from({ length: 5000 }, () => "x".repeat(20_000)))).toBeUndefined();
  // What a pattern would search through again and again.
  const units = [
    "token",
    'token="',
    '"token":{',
    "eyJa-",
    "<input ",
    '<input "',
    "%253D",
    '{"a":',
    "a=",
    "a=&1",
    "<meta '<input \"",
    "data:a/",
    " ",
  ];
  for (const unit of units) withoutSecrets(unit.repeat(250_000 / unit.length));
});
