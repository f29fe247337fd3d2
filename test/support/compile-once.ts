import { Content } from "../../devserver/server/content.ts";

/** Before the first test: compiles what has changed, so that each test file finds it done. */
export async function setup() {
  await new Content().manifest();
}
