/** The levels and sub-types that callers pass. */
export const CATEGORY = {
  LOG: { TYPE_NAME: "log" },
  ERROR: {
    TYPE_NAME: "error",
    SUBTYPE: {
      GATX: "gatx",
      API: "api",
      API_SUCCESS_FALSE: "apiSuccessFalse",
      API_URL_UNDEFINED: "apiUrlUndefined",
      API_FORMAT: "apiFormat",
      DEPENDENCY: "dependency",
    },
  },
  WARN: { TYPE_NAME: "warn", SUBTYPE: { API_VERIFY: "apiVerify", COMPATABILITY: "compatability" } },
  UNKNOWN_TYPE: "unknown",
};
