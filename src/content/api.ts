// What shells and the dev server may import, besides the published entries.

export { withBookkeeping } from "./official-page/copy/bookkeeping";
export { developmentData } from "./official-page/copy/development-data";
export { developmentSchema } from "./official-page/copy/development-schema";
