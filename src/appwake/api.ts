// What shells and the dev server may import, besides the published entries.

export { downloadModule } from "./download/module-id";
export type { DownloadPageData } from "./download/page-data";
export { libraryFile } from "./release";
export type { OpenAppConfig, TargetApp } from "./types";
