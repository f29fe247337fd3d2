// The member names are those of the published rule base.

export interface Rule {
  regex: string;
  /** "i" ignores case. */
  regex_flag?: string;
}

export interface AgentRule extends Rule {
  family_replacement?: string;
  v1_replacement?: string;
  v2_replacement?: string;
  v3_replacement?: string;
}

export interface OsRule extends Rule {
  os_replacement?: string;
  os_v1_replacement?: string;
  os_v2_replacement?: string;
  os_v3_replacement?: string;
  os_v4_replacement?: string;
}

export interface DeviceRule extends Rule {
  device_replacement?: string;
  brand_replacement?: string;
  model_replacement?: string;
}
