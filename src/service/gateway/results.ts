// Reading the `ret` of a response. Codes are looked for as substrings: the gateway prefixes them in various ways.

export const RESPONSE_TYPE = { ERROR: -1, SUCCESS: 0, TOKEN_EXPIRED: 1, SESSION_EXPIRED: 2 } as const;

export const successCode = /SUCCESS/;
// "EXOIRED" is how the gateway spells it.
export const tokenRefused = /TOKEN_(EMPTY|EXOIRED)/;
export const sessionExpired = /SESSION_EXPIRED|SID_INVALID|AUTH_REJECT|NEED_LOGIN/;

export const hasCode = ({ ret }: { ret?: unknown }, codes: RegExp) => codes.test(String(ret));

// Requests that get no response.
export const defaultTimeoutMs = 20_000;
export const timeoutResult = "TIMEOUT::接口超时";
export const abortResult = "ABORT::接口异常退出";
