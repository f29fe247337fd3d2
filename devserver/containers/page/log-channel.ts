import { askServer } from "./ask-server";

/** The page logger's way into the app's own log; what it takes shows up among what collectors receive. */
const channel = {
  isAvailable: true,
  toGVLQ2(data: unknown, taken: () => void, failed: (reason: unknown) => void) {
    askServer("log/page-logger", data).then(taken, failed);
  },
};

export function provideLogChannel() {
  const page = window as any;
  page.tallyx = Object(page.tallyx);
  page.tallyx.statoraToGVLQ ??= { toGVLQ: channel, toGVLQ2: channel };
}
