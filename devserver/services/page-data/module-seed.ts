import type { PageKind } from "../../../build/published.ts";
import { findModule, makeSeed } from "../../../build/seed.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { Content } from "../../server/content.ts";

/** For documents that no marketplace serves. */
export const ownContent = new Content();

/** The loader configuration for page modules, from the manifest. One that nobody publishes is left out. */
export async function seedOf(content: Content, ids: string[], kind: PageKind | null = "pipeline") {
  const manifest = await content.manifest();
  // A broken module costs the page only itself, and says on the page what is wrong.
  const modules = manifest.modules.map((item) => ({ ...item, error: undefined }));
  const available = ids.filter((id) => findModule(modules, id, kind ?? undefined));
  return makeSeed(modules, available, assetsHost, kind ?? undefined);
}
