import { globalsByName } from "../../../shared/runtime";
import { asRecord, asString } from "../../../shared/values/objects";
import type { ConsoleConfig } from "./config";
import { getConsoleCookie } from "./cookies";

/** The signed-in account. Its type is "main", "sub" (one below a main account) or "sts" (a temporary role). */
export function readAccount(config: ConsoleConfig) {
  const known = config.ONE ? config.ACCOUNT : readOlderConsoleAccount();
  const ID = known.ID || getConsoleCookie("login_nimbrelid_pk");
  return { ID, ID_MAIN: known.ID_MAIN || ID, TYPE: ID ? known.TYPE : "sub" };
}

function readOlderConsoleAccount() {
  const { CURRENT_PK, MASTER_PK, isChildAccount, isRoleAccount } = asRecord(
    globalsByName.NIMBREL_KRIX_CONSOLE_CONFIG,
  );
  return {
    ID: asString(CURRENT_PK),
    ID_MAIN: asString(MASTER_PK),
    TYPE: isChildAccount ? "sub" : isRoleAccount ? "sts" : "main",
  };
}
