export type Kind = "login" | "logout";

export type Outcome = "SUCCESS" | "CANCEL" | "FAILURE";

export type Told = (outcome: Outcome) => void;

export interface SignInOptions {
  /** Where the sign-in page leads back to; this page by default. */
  redirectUrl?: string;
  /** The sign-in page takes this page's place in the history. */
  replace?: boolean;
  /** Sign in by the app that shows the page, whichever of the group's apps it is. */
  forceNative?: boolean;
  /** Stands over the popup. */
  title?: string;
}

export interface LoginConfig {
  loginName: string;
  logoutName: string;
  /** "m", "wapa" or "waptest". */
  subDomain: string;
  /** Further query pairs for every address. */
  loginUrlParams?: Record<string, string>;
  forceNative?: boolean;
}

type Heard = (isSignedIn: boolean | undefined, answer: any) => void;
type NickHeard = (nick?: string) => void;

/** `lib.login`. */
export interface SignInLibrary {
  config: LoginConfig;
  /** The callback hears nothing but the gateway's answer when that doesn't tell. */
  isLogin(heard?: Heard): boolean | undefined;
  isLoginAsync(heard?: Heard): Promise<any>;
  /** For markup. Without a callback, the name that cookies tell. */
  getUserNick(heard?: NickHeard): string | undefined;
  getUserNickAsync(heard?: NickHeard): Promise<string>;
  generateUrl(kind?: Kind, params?: Record<string, string>): string;
  /** Leaves for the sign-in page; with a callback, signs in as `goLoginAsync` does. */
  goLogin(options?: SignInOptions | string | Told): void;
  goLogout(options?: SignInOptions | string | Told): void;
  /** Fulfils with "SUCCESS" or rejects with another outcome. */
  goLoginAsync(told?: Told | boolean, forceNative?: boolean): Promise<unknown>;
  goLogoutAsync(told?: Told | boolean, forceNative?: boolean): Promise<unknown>;
}
