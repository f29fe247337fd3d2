import { nickFromCookies } from "./nick";
import type { SignInLibrary } from "./types";

const ignore = () => {};

/** Asks the gateway who is signed in; a page without a gateway client knows what its cookies tell. */
const isLogin: SignInLibrary["isLogin"] = (heard) => {
  const gatx = window.lib?.gatx;
  if (!heard || !gatx) {
    const nick = nickFromCookies();
    heard?.(!!nick, { data: { nick } });
    return !!nick;
  }
  const receive = (answer: any) => {
    const { SUCCESS, SESSION_EXPIRED } = gatx.RESPONSE_TYPE;
    const { retType } = answer;
    heard(retType === SUCCESS ? true : retType === SESSION_EXPIRED ? false : undefined, answer);
  };
  const request = {
    api: "gatx.user.getUserSimple",
    v: "1.0",
    data: {},
    ecode: 1,
    sessionOption: "AutoLoginOnly",
    jsonpIncPrefix: "liblogin",
  };
  gatx.request(request, receive, receive);
};

const getUserNick: SignInLibrary["getUserNick"] = (heard) => {
  if (!heard) return nickFromCookies();
  isLogin((isSignedIn, answer) =>
    heard(isSignedIn ? answer.data?.nick : isSignedIn === false ? "" : undefined),
  );
};

/** What the page can ask about its visitor. */
export const questions = {
  isLogin,
  isLoginAsync: (heard) => {
    const answer = new Promise((resolve, reject) => {
      isLogin((isSignedIn, answer) => {
        heard?.(isSignedIn, answer);
        (isSignedIn ? resolve : reject)(answer);
      });
    });
    if (heard) answer.catch(ignore);
    return answer;
  },
  getUserNick,
  getUserNickAsync: (heard) => {
    const answer = new Promise<string>((resolve, reject) => {
      getUserNick((nick) => {
        heard?.(nick);
        if (nick) resolve(nick);
        else reject();
      });
    });
    if (heard) answer.catch(ignore);
    return answer;
  },
} satisfies Partial<SignInLibrary>;
