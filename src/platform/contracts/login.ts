// The sign-in library `lib.login`. Its code is in src/service/login.

export type LoginAction = "login" | "logout";

export type LoginOutcome = "SUCCESS" | "CANCEL" | "FAILURE";

export type LoginCallback = (outcome: LoginOutcome) => void;

export interface LoginOptions {
  /** Where the sign-in page returns to; this page by default. */
  redirectUrl?: string;
  /** Alias of `redirectUrl` in the build that signs in over the bridge. */
  url?: string;
  /** The sign-in page replaces this page in the history. */
  replace?: boolean;
  /** Sign in natively in any of the group's apps, not only the marketplace's. */
  forceNative?: boolean;
  /** The popup's title. */
  title?: string;
}

export interface LoginConfig {
  loginName: string;
  logoutName: string;
  /** "m", "wapa" or "waptest". */
  subDomain: string;
  /** Extra query parameters for every URL. */
  loginUrlParams?: Record<string, string>;
  forceNative?: boolean;
}

/** `isSignedIn` is undefined when the gateway's response says neither. */
export type LoginStateCallback = (isSignedIn: boolean | undefined, response: unknown) => void;

/** `nick` is "" for a visitor who is signed out, and undefined when that is unknown. */
export type NickCallback = (nick?: string) => void;

export interface LoginLibrary {
  config: LoginConfig;
  /** With a callback, asks the gateway; without, goes by the cookies. */
  isLogin(callback?: LoginStateCallback): boolean | undefined;
  isLoginAsync(callback?: LoginStateCallback): Promise<unknown>;
  /** With a callback, asks the gateway; without, returns the cookies' nick, escaped for markup. */
  getUserNick(callback?: NickCallback): string | undefined;
  getUserNickAsync(callback?: NickCallback): Promise<string>;
  generateUrl(action?: LoginAction, params?: Record<string, string>): string;
  /** Redirects to the sign-in page; with a callback, signs in as `goLoginAsync` does. */
  goLogin(options?: LoginOptions | string | LoginCallback): void;
  goLogout(options?: LoginOptions | string | LoginCallback): void;
  /** Resolves with "SUCCESS" or rejects with another outcome. A boolean first argument is `forceNative`. */
  goLoginAsync(callback?: LoginCallback | boolean, forceNative?: boolean): Promise<unknown>;
  goLogoutAsync(callback?: LoginCallback | boolean, forceNative?: boolean): Promise<unknown>;
}
