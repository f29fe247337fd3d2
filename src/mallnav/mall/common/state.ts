import type { eventTarget } from "../../../platform/tessel/event-target";
import type { Foreign } from "../../../shared/foreign";
import type { QueryValues } from "../../../shared/urls/unparam";
import type { UnknownRecord } from "../../../shared/values/objects";

export type Status = "success" | "error";

/** What the member service sends (`availablePoints`, `newMessage`, `lastMessageUrl`, …), and what we add. */
interface MemberInfo extends UnknownRecord {
  status?: Status;
}

/** Who the visitor is. It holds their login cookie and token: never log it. */
export interface UserInfo {
  status?: Status;
  isLogin?: boolean;
  /** The three nicks are escaped for markup. */
  nick?: string;
  displayNick?: string;
  tracknick?: string;
  trackId?: string;
  /** The user's number. */
  unb?: string;
  /** The user's attributes, as a query string. */
  uc1?: string;
  cookie2?: string;
  vndqToken?: string;
  isMallSeller?: boolean;
  /** The member level's code. */
  tag?: QueryValues[string];
  memberInfo: MemberInfo;
}

export type UserCallback = (this: Window, info: UserInfo) => void;

/** What `LMR` and the framework pages' `VNDQ` have in common. */
export interface MallState {
  _isLoginStatusReady: boolean;
  _loginStatusReadyFnList: UserCallback[];
  _isMemberInfoReady: boolean;
  _memberInfoReadyFnList: UserCallback[];
  userInfo: UserInfo;
  /** Widgets that page modules share, by name. */
  instance: Record<string, Foreign>;
}

export const initialState = (): MallState => ({
  _isLoginStatusReady: false,
  _loginStatusReadyFnList: [],
  _isMemberInfoReady: false,
  _memberInfoReadyFnList: [],
  userInfo: { memberInfo: {} },
  instance: {},
});

/** The events of `Global`: "<instance name>:ready", "searchbarReady" and "mainReady". */
export type MallEvents = typeof eventTarget & { isMainReady?: boolean };

/** Page modules fire "mainReady" when the main content stands; those who come later read the flag. */
export function watchMainReady(events: MallEvents) {
  events.on("mainReady", () => {
    events.isMainReady = true;
  });
}
