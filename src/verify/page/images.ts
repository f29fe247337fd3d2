import { verificationImageFolder } from "../../shared/settings/verification";

type ImageName =
  | "captcha"
  | "deny"
  | "fallback-134-134"
  | "upgrade"
  | "upgrade-header"
  | "deny-icon"
  | "wait-icon"
  | "back"
  | "refresh"
  | `logo-${string}`;

export const imageUrl = (name: ImageName) => `${verificationImageFolder}${name}.svg`;
