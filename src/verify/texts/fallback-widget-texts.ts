import { resetLink, type WidgetTexts } from "./widget-texts";

const desktopTexts = (): WidgetTexts => ({
  _startTEXT: "Please slide to verify",
  _yesTEXT: "Verified",
  _Loading: "Loading",
  _error300: `Oops... something's wrong. Please ${resetLink("refresh")} and try again.`,
  _errorNetwork: `Net Err. Please ${resetLink("refresh")}`,
  LOADING: "Loading",
  SLIDE: "Please slide to verify",
  SUCCESS: "Verified",
  ERROR: "Net Err. Please refresh",
  FAIL: "Oops... something's wrong. Please click and try again.",
});

const mobileTexts: WidgetTexts = {
  LOADING: "Loading...",
  SLIDER_LABEL: "Slide to verify",
  CHECK_Y: "Verified",
  ERROR_TITLE: "Sorry, something wrong",
  ERROR_RELOAD: "Reload",
  ERROR_FEEDBACK: "Feedback",
  SLIDE: "Slide to verify",
  SUCCESS: "Verified",
  ERROR: "Sorry, something wrong",
  FAIL: "Reload",
};

const slidePrompts: [tags: RegExp, prompt: string][] = [
  [/^vi(-vn)?$/i, "Vui lòng trượt để xác minh"],
  [/^id(-id)?$/i, "Silakan geser untuk verifikasi"],
  [/^th(-th)?$/i, "โปรดเลื่อนเพื่อยืนยัน"],
  [/^ms(-bn|-my)?$/i, "Sila leret untuk mengesahkan"],
];

/** For pages that ask for the browser's language: English, with the slide prompt in one of four languages. */
export function fallbackWidgetTexts(tag: string, isMobile: boolean): WidgetTexts {
  const [, prompt] = slidePrompts.find(([tags]) => tags.test(tag)) ?? [];
  return { ...(isMobile ? mobileTexts : desktopTexts()), ...(prompt && { SLIDE: prompt }) };
}
