declare module "uap-core/regexes.yaml" {
  const ruleBase: {
    user_agent_parsers: import("./rules").AgentRule[];
    os_parsers: import("./rules").OsRule[];
    device_parsers: import("./rules").DeviceRule[];
  };
  export default ruleBase;
}
