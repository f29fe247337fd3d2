// What shells and their page modules may import.

export { followVisitor } from "./mall/common/login";
export { loginRedirectScript } from "./mall/global/login-redirect";
export { mallNamespace } from "./mall/global/namespace";
export type { TopBar } from "./top-bar/kernel";
export { findTopBar, topBarContainer } from "./top-bar/page-bar";
export { isLogin, memberNick } from "./top-bar/util/cookies";
