// The outside widgets, as far as the page relies on them. Each global is there once its script has run.
import type { SliderAnswer } from "../page/config";
import type { WidgetTexts } from "../texts/widget-texts";

export interface SliderOptions {
  renderTo: string;
  appkey: string;
  token: string;
  scene: string;
  reportUrl: string;
  language?: string;
  /** Texts by locale, over the widget's own. */
  upLang: Record<string, WidgetTexts | undefined>;
  callback(answer: SliderAnswer): void;
  /** Where given, it is called in place of `callback`. */
  replaceCallback?(answer: SliderAnswer): void;
  fail(code: unknown): void;
  error(code: unknown): void;
}

export interface SliderModule {
  init(options: SliderOptions): unknown;
}

interface PuzzleOptions {
  token: string;
  appKey: string;
  x5secdata: string;
  language?: string;
  renderTo: Element | null;
}

interface SlidePuzzleOptions extends PuzzleOptions {
  getUrl: string;
  postUrl: string;
  callback(transport?: XMLHttpRequest): void;
  onload(): void;
  onerror(): void;
  fail(message: unknown): void;
}

interface ScratchOptions extends PuzzleOptions {
  questionUrl: string;
  verifyUrl: string;
  languageConfigJson: unknown;
  verifySuccess(result: unknown, transport?: XMLHttpRequest): void;
  initSuccess(): void;
  initFail(): void;
  verifyFail(message: unknown): void;
  nativeReport(): void;
}

interface QuizOptions {
  appKey: string;
  scene: string;
  renderTo: string;
  token: string;
  width?: number;
  success(outcome: unknown): void;
  fail(result: unknown): void;
  initSuccess(hasFailed?: unknown): void;
}

interface WidgetGlobals {
  Qvarc: {
    use(
      name: "hmxq",
      callback: (status: string, module: SliderModule) => void,
      options: { timeout: number },
    ): void;
  };
  index: { initSC(options: SlidePuzzleOptions): void };
  scratchCaptcha: { init(options: ScratchOptions): void };
  quizCaptcha: new (options: QuizOptions) => { init(): void };
}

/** Throws when the script has arrived without its widget. */
export function widget<Name extends keyof WidgetGlobals>(name: Name): WidgetGlobals[Name] {
  const globals: Partial<WidgetGlobals> = window;
  const found = globals[name];
  if (!found) throw new Error(`${name} is not defined`);
  return found;
}

declare global {
  interface Window extends Partial<WidgetGlobals> {}
}
