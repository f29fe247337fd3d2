import { isLogin, memberNick } from "../../src/mallnav/api";

/** The member's name in place of the invitation to sign in. */
export function showMember() {
  const member = document.getElementById("member");
  const name = member?.querySelector("b");
  const signIn = document.getElementById("sign-in");
  if (!member || !name || !signIn) return;
  name.textContent = memberNick();
  member.hidden = !isLogin();
  signIn.hidden = isLogin();
}
