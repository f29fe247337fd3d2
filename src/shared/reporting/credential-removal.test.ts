import { expect, test } from "vitest";
import { cleanRecord, withoutSecretFields, withoutSecretHeaders, withoutSecrets } from "./credential-removal";
import { withoutSecretParameters } from "./secret-parameters";

const jwt = "eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIxIn0.c2ln-bmF0dXJl";
const signIn = { user: "an 商", loginPassword: "p&w=1", deep: [{ accessToken: { id: 1 } }] };
const safeSignIn = { user: "an 商", loginPassword: "", deep: [{ accessToken: "" }] };
const inUrl = (text: string) => `/?a=1&data=${encodeURIComponent(text)}&b=2`;

test.each([
  // Names
  ["a=1&userPwd=x%26y&b=2&PASSWORD=&client[secret]=z", "a=1&userPwd=&b=2&PASSWORD=&client[secret]="],
  ["user[password][first]=hunter2&user[pass][1]=a&a=1", "user[password][first]=&user[pass][1]=&a=1"],
  [`{"account.password.new":"hunter2","userPass":"oat"}`, `{"account.password.new":"","userPass":""}`],
  [
    `{"pinCode":1234,"totp":847291,"captchaCode":"ab","recoveryCode":"oat","payPin":"1"}`,
    `{"pinCode":"","totp":"","captchaCode":"","recoveryCode":"","payPin":""}`,
  ],
  [
    "?sessionKey=a&assertion=c&otpCode=d&connect.sid=s1&cardCvc=123&auth_key=f&vcode=g&smsCode=h&oldPass=i&x5sec=j",
    "?sessionKey=&assertion=&otpCode=&connect.sid=&cardCvc=&auth_key=&vcode=&smsCode=&oldPass=&x5sec=",
  ],
  [
    `{"passWord":"oat","userpass":"oat","mapPin":"oat","boardingPass":"12-ab","PHPSESSID":"oat","recovery_code":"oat"}`,
    `{"passWord":"","userpass":"","mapPin":"","boardingPass":"","PHPSESSID":"","recovery_code":""}`,
  ],
  ["user%5Bpass%5D=oat&URLToken=oat&user[pass][first]=oat", "user%5Bpass%5D=&URLToken=&user[pass][first]="],
  ["pass%5Bpass1%5D=oat&a=1", "pass%5Bpass1%5D=&a=1"],
  [
    `{"passWd":"oat","passWordConfirm":"oat","password/new":"oat","password (new) ":123,"a":"b"}`,
    `{"passWd":"","passWordConfirm":"","password/new":"","password (new) ":"","a":"b"}`,
  ],
  ["?token[]=a&ticket[0]=b1&c[]=d", "?token[]=&ticket[0]=&c[]=d"],
  // Names that mean harmless things too
  ["/back?code=4%2F0AbX&st=T1&state=s&sid=a1b2", "/back?code=&st=&state=s&sid="],
  ["mobile=13800000000&code=847291", "mobile=13800000000&code="],
  [`{"code":"4/0Ab12345678901234","ticket":"ST-18-aA5"}`, `{"code":"","ticket":""}`],
  ["lang=zh; _m_h5_tk=a1_2; _m_h5_tk_enc=b1; a=b", "lang=zh; _m_h5_tk=; _m_h5_tk_enc=; a=b"],
  // Forms and URLs
  ["pwd=a b;c#d'e&b=2", "pwd=&b=2"],
  ["?token=abc&a=%", "?token=&a=%"],
  ["https://a.b/?pwd=it's+me&a=1, '/?pwd=oat', b", "https://a.b/?pwd=&a=1, '/?pwd=', b"],
  ["https://a.b/c#access_token=abc&a=1", "https://a.b/c#access_token=&a=1"],
  ["https://a.b/c;jsessionid=A1?ticket=T1#/cart", "https://a.b/c;jsessionid=?ticket=#/cart"],
  ["https://me:p@w@a.b/c, https://ghp_x1@a.b/c", "https://@a.b/c, https://@a.b/c"],
  [inUrl("https://a.b/?x=1&token=abc&y=2"), inUrl("https://a.b/?x=1&token=&y=2")],
  [inUrl(inUrl("https://a.b/?token=abc")), inUrl(inUrl("https://a.b/?token="))],
  [inUrl(JSON.stringify(signIn)), inUrl(JSON.stringify(safeSignIn))],
  [inUrl(`{"pwd":"it's x","a":"it's"}`), inUrl(`{"pwd":"","a":"it's"}`)],
  [`?s=${btoa('{"token":"abc"}')}&a=1`, `?s=${btoa('{"token":""}')}&a=1`],
  [`?s=${btoa('{"token":"ab"}')}&a=1`, `?s=${btoa('{"token":""}')}&a=1`],
  // Base64 has no "商".
  [`?s=${btoa('{"a":"\\u5546?token=x"}')}&a=1`, "?s=***&a=1"],
  // JSON: whole, in a string, in a message, cut
  [JSON.stringify(signIn), JSON.stringify(safeSignIn)],
  [JSON.stringify(JSON.stringify(signIn)), JSON.stringify(JSON.stringify(safeSignIn))],
  [JSON.stringify(`{"pwd":"a\\"b\\\\","b":1}`), JSON.stringify(`{"pwd":"","b":1}`)],
  [`{"log":"a\\nsid=a1b2\\nb","pwd":"c\\\\","b":1}`, `{"log":"a\\nsid=\\nb","pwd":"","b":1}`],
  [JSON.stringify("a=1&pwd=x"), JSON.stringify("a=1&pwd=")],
  [`{"next":"https://a.b/c?x=1&token=abc","b":2}`, `{"next":"https://a.b/c?x=1&token=","b":2}`],
  [`{"next":"/x?token\\u003dabc\\u0026a\\u003d1"}`, `{"next":"/x?token=&a=1"}`],
  [`{"next":"/x?token\\u003dabc\\u0026a\\u003d1`, `{"next":"/x?token\\u003d\\u0026a\\u003d1`],
  [
    `Refused: {"token":{"a":[{"b":"}"}],"c":"x"},"pin":1234,"id":12345678901234567890} at 7`,
    `Refused: {"token":"","pin":"","id":12345678901234567890} at 7`,
  ],
  [`{"type":"password","password":"x","a":{"token":"y`, `{"type":"password","password":"","a":{"token":"`],
  [`{"list":[{"name":"token","value":"x"}]}`, `{"list":[{"name":"token","value":""}]}`],
  [`[{"field":"pwd","value":"x"},[["pwd","\\"]x"]]]`, `[{"field":"pwd","value":""},[["pwd",""]]]`],
  [`{"cookie":"lang=zh; sso=oat","next":"cookie"}`, `{"cookie":"","next":"cookie"}`],
  // A string in JSON is a text like others.
  [`{"data":"a=1&pwd=it's my; #dog&b=2"}`, `{"data":"a=1&pwd=&b=2"}`],
  [`{"headers":"accept: */*\\r\\ncookie: a=b; c=d"}`, `{"headers":"accept: */*\\r\\ncookie: "}`],
  [`["cookie: a=b; c=d","Cookie: 12 pcs","a=1"]`, `["cookie: ","Cookie: 12 pcs","a=1"]`],
  [`{"body":"name=\\"pwd\\"\\r\\n\\r\\noat\\r\\n--b"}`, `{"body":"name=\\"pwd\\"\\r\\n\\r\\n\\r\\n--b"}`],
  [`{"cut":"{\\"token\\":{\\"a\\":\\"x","b":1}`, `{"cut":"{\\"token\\":\\"\\"","b":1}`],
  // Markup and scripts
  [
    `<input title="a>b" type="password" class="c" value="x"><input value="x" name="_token"><input value="tea">`,
    `<input title="a>b" type="password" class="c" value=""><input value="" name="_token"><input value="tea">`,
  ],
  [
    "<input type=password value=x><input value=x name=_token>",
    "<input type=password value=><input value= name=_token>",
  ],
  [
    `<meta name="csrf-token" content="x"><p data-token="x">`,
    `<meta name="csrf-token" content=""><p data-token="">`,
  ],
  [
    JSON.stringify(`<input type='password' value='a b'><p title="c" data-token="x">`),
    JSON.stringify(`<input type='password' value=''><p title="c" data-token="">`),
  ],
  [
    `<p a="{&quot;pwd&quot;:&quot;x&quot;,&quot;b&quot;:1}">`,
    `<p a="{&quot;pwd&quot;:&quot;&quot;,&quot;b&quot;:1}">`,
  ],
  [`a={token:'x',b:1};setToken("x");a.pwd = "x"`, `a={token:'',b:1};setToken("");a.pwd = ""`],
  [
    `"{\\u0022newPass\\u0022:\\u0022a b\\u0022,\\u0022pin\\u0022:12345}`,
    `"{\\u0022newPass\\u0022:\\u0022\\u0022,\\u0022pin\\u0022:\\u0022\\u0022}`,
  ],
  ["<user><password>oat</password></user>", "<user><password></password></user>"],
  ['<password><![CDATA[o<"t]]></password><a><![CDATA[x]]></a>', "<password></password><a><![CDATA[x]]></a>"],
  // Headers and multipart bodies
  [
    "accept: */*\r\nauthorization: Basic YTpi\r\ncookie: a=b; c=d",
    "accept: */*\r\nauthorization: \r\ncookie: ",
  ],
  [
    '--b\r\nContent-Disposition: form-data; name="password"\r\n\r\nmy "p"\r\n--b\r\nname="a"\r\n\r\n1',
    '--b\r\nContent-Disposition: form-data; name="password"\r\n\r\n\r\n--b\r\nname="a"\r\n\r\n1',
  ],
  // Sentences and stacks
  ["GET https://a.b/?token=abc, failed (token: a1b2c3)", "GET https://a.b/?token=, failed (token: )"],
  ["at f (https://a.b/c?st=T1:10:5)\n at g ?pwd=a:1:2x", "at f (https://a.b/c?st=:10:5)\n at g ?pwd="],
  [
    "pwd:hunter2, the password is hunter2, Your verification code is 847291",
    "pwd:, the password is , Your verification code is ",
  ],
  [`Invalid token aB_cDeFg-h1Jk, "Bearer aB_cDeFg-h1Jk"`, `Invalid token , "Bearer "`],
  ["验证码 847291，您的验证码为：847291，密码：hunter2x", "验证码 ，您的验证码为：，密码："],
  [`signed ${jwt}, Basic dXNlcjpwYXNzd29yZA==`, "signed , Basic "],
  [`{"c":"5f2a8b1c9d_1700000000000;0a1b2c3d4e5f","ret":[]}`, `{"c":"","ret":[]}`],
  ["data:image/gif;base64,R0lGODlhAQ== 获取失败", "data:image/gif;base64, 获取失败"],
  // Links from letters
  ["/token/s3cr3tV4lue9XyZ1234?a /reset-password/3f2504e0-4f89-11d3", "/token/?a /reset-password/"],
  ["/password/reset/aB_cDeFg-h1Jk?b /session/3f2504e04f89/cart", "/password/reset/?b /session//cart"],
  ["/verify/aB_cDeFg-h1Jk /confirm-email/x1y2z3a4b5c6 /auth/x1y2z3a4b5c6", "/verify/ /confirm-email/ /auth/"],
])("%s loses its secrets", (text, safe) => {
  expect(withoutSecrets(text)).toBe(safe);
  // On its way a record may pass twice.
  expect(withoutSecrets(safe)).toBe(safe);
});

test.each([
  // Names
  "ticket=VIP&code=utf-8&sid=12345&ipSwitch=on1&passport=1&ticketType=train2",
  "?ticket=VIP&code=utf-8&sid=12345&st=1700000000000&ticket=%E8%B4%B5%E5%AE%BE",
  "https://a.b/rules?st=2024-01-01T12:00&code=404&spm=a1.b2.c3&scm=1007.1",
  `{"code":"ERR_HTTP2_PROTOCOL_ERROR","st":12.5,"sid":7}`,
  `{"code":"E1001","needPassword":true,"token":null,"pass":12,"session":{"count":3}}`,
  `{"pinned":"a1","opinion":"c3","author":"e5","status":"f6","barcode":"h8h8h8h8h8h8h8h8","zipCode":"i9"}`,
  `{"hairpin":"a1","wheelSpin":"b2","bypass":"c3","compass":"d4","passRate":"e5","topic":"f6","decoded":"g7","Code":"E1001"}`,
  "hairpin=a1&wheelSpin=b2&trespass=c3&pinColor=d4&passenger=e5&codec=f6&state=g7",
  "?zvh_sid=a1b2&wm_sid=c3d4&cbmq_sid=e5f6",
  `{"maxSec":30,"x-sec":7}`,
  `["secret","garden"]`,
  `{"grants":["password","oauth2"],"title":"Password","content":"oat","value":"tea","token":null}`,
  `<p a="{&quot;code&quot;:&quot;E1001&quot;}">`,
  `fetch("/api/x", { credentials: "include" })`,
  // Goods
  `{"title":"Oat cookie: 12 pcs","price":3}`,
  `{"name":"密码锁","value":"TSA007"}`,
  `{"密码箱":"20寸","Pin针数":24,"ticket类型":"A1b2"}`,
  "密码箱: 20寸 TSA007",
  "Enamel pin: 25mm; Bus pass: 30days; Arcade token: 25mm brass; Session: Winter2024",
  "Secret: 2024 edition. Basic shirt2024 white",
  "https://a.b/search?q=basic+hoodie2xl&tab=all",
  `<input name="q" value="secret garden"><label>Password</label>`,
  // URLs
  "/api/auth/getUserInfoV2 /api/auth/bindMobileV2 /ticket/listOrdersV2?x=1 /verify/checkMobileStep2",
  "https://a.b/author/john-smith-2024-books/verified/tea-house-12/session/winter-2024",
  "https://a.b/@an/tea, //g.orvqcdn.com/??@orvq/mui-bat/1.0.0/index.js,@orvq/x/2.0.0/index.js",
  // Elements
  "li.ticket > a.pic-1 > img",
  "div#password.x1>span.y2z > img",
  '//*[@id="token"]/div[2]/a',
  "input.pwd:nth-child(2)",
  // Stacks and messages
  "at getToken (https://a.b/token-utils/1.2.3/index.js:1:234)\ngetToken@https://a.b/token.js:1:23456",
  "webpack:///./src/auth/token.ts:10234:5",
  `Unexpected token '<', "<!DOCTYPE "... is not valid JSON`,
  `Unexpected token ':', "{"a"::1}" is not valid JSON`,
  "FAIL_SYS_TOKEN_EXOIRED::令牌过期",
  "error code 100001, error code=E1001, max tokens 128000, Authorization: pending, password = wrong",
  "验证码是6位数字，密码长度为6-20位",
  // As it stands, to the byte
  `{ "id": 12345678901234567890, "msg": "token expired" }`,
  `{"cut":"<password><![CDATA[a","b":"]]></b>"}`,
  "a=1+%e5%95%86&msg=no+token",
  `?s=${btoa('{"a":"xy"}')}&next=${btoa("https://a.b/?a=1")}`,
  "",
])("nothing changes in %s", (text) => {
  expect(withoutSecrets(text)).toBe(text);
});

test("JSON stays JSON, wherever its strings end", () => {
  const ends = [
    "token=",
    "token='",
    'token="',
    'token":',
    "&quot;token&quot;:",
    "&quot;token&quot;:{",
    "pin:`",
    "<token>",
    "<input type='password' value='",
    "//a",
    "密码：",
  ];
  for (const a of ends)
    for (const b of [...ends, '"}', "</a>", "it's", "x@y"]) {
      const value = { a, b: [b, { c: a + b, token: b }], d: JSON.stringify({ a, b }), e: "kept" };
      expect(JSON.parse(withoutSecrets(JSON.stringify(value)))).toMatchObject({
        b: [{}, { token: "" }],
        e: "kept",
      });
    }
});

test.each([
  ["https://a.b/?ticket=VIP&token=x&a=/b?st=a1#code=c1", "https://a.b/?ticket=VIP&token=&a=/b?st=#code="],
  [inUrl("https://a.b/?x=1&token=abc&y=2"), inUrl("https://a.b/?x=1&token=&y=2")],
])("of the URL %s only secret parameters are lost", (url, safe) => {
  expect(withoutSecretParameters(url)).toBe(safe);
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
        ["X-Token", "x1"],
        ["a", "b"],
      ],
      field: { value: "x", key: "token" },
      data: '{"password":"x","a":1}',
    },
    code: 404,
    at: new Date(0),
    run() {},
  };
  expect(withoutSecretFields(thrown)).toEqual({
    config: {
      headers: { Authorization: "", Accept: "*/*" },
      pairs: [
        ["X-Token", ""],
        ["a", "b"],
      ],
      field: { value: "", key: "token" },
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
    cbmq_sid: "s1",
    sessionId: "s1",
    auth: "a1",
    st: "now",
    n: 0,
    url: "/?sid=s1",
    sessionToken: "x",
    passWd: "x",
    extra: { sid: "s1" },
  };
  expect(cleanRecord(record)).toEqual({
    ...record,
    url: "/?sid=",
    sessionToken: "",
    passWd: "",
    extra: { sid: "" },
  });
});

test("what has no end has no copy", () => {
  const endless = (): object => ({ toJSON: () => ({ a: endless(), b: endless() }) });
  const friends: any[] = Array.from({ length: 200 }, () => ({ toJSON: () => ({ ...friends }) }));
  for (const value of [endless(), friends]) expect(withoutSecretFields(value)).toBeUndefined();
  expect(withoutSecretFields({ file: new Uint8Array(1e8), a: 1 })).toEqual({ a: 1 });
  expect(withoutSecretFields(Array.from({ length: 5000 }, () => "x".repeat(20_000)))).toBeUndefined();
});

test("a long text is read to its end, and none holds up the page", () => {
  expect(withoutSecrets(`${"tea ".repeat(250_000)}?token=abc&a=1`).slice(-14)).toBe(
    "tea ?token=&a=1".slice(-14),
  );
  // What a pattern would search through again and again.
  const units = [
    "token",
    'token="',
    "token='",
    '"token":{',
    '"token":[',
    "token>",
    "token: ",
    "sid=",
    'sid="',
    "a=",
    "a=&1",
  ];
  units.push(
    "eyJa-",
    "aHR0c",
    "%253D",
    "%25",
    "<input ",
    '<input "',
    "<meta '<input \"",
    "data:a/",
    "authorization:",
  );
  units.push(
    "cookie:",
    "//",
    "/token",
    "密码",
    'name="token"\n\n',
    '{"a":',
    "a_1;",
    "\\",
    '"',
    '\\"',
    " ",
    "a-",
    "Basic a",
  );
  for (const unit of units) withoutSecrets(unit.repeat(1_000_000 / unit.length));
  // The same from one place on
  withoutSecrets(`/${"token-".repeat(400_000)}`);
  withoutSecrets(`<a>${"<![CDATA[<a>]]>".repeat(200_000)}`);
  withoutSecrets(`&quot;token&quot;:${"\\".repeat(1_000_000)}`);
  // Strings that were cut after many escapes
  for (const mark of ['"', "'", "`", '\\"', "\\u0022", "&quot;"])
    for (const unit of ["\\a", "\\'}&quot;token&quot;:{\\u0022"])
      expect(withoutSecrets(`"token":{${mark}a${mark}:${mark}${unit.repeat(500_000 / unit.length)}`)).toMatch(
        /^"token":""/,
      );
});
