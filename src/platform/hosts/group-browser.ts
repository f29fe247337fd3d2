// The group's own mobile browser puts these objects on the pages that it shows.

type Received = (answer: any) => void;

export interface GroupBrowserApi {
  invoke?(name: string, params: object, success?: Received, failure?: Received): void;
}

declare global {
  interface Window {
    browzoapi?: GroupBrowserApi;
    /** `pt` is 3 on a page that is rendered before the visitor asks for it. */
    browzo?: { window?: { performance?: { pt?: number } } };
    /** What the browser does itself; a monitor leaves it what is 1. */
    nativeObslyReport?: { enableBlankReport?: number; enablePerformanceReport?: number };
    /** Tells of pages that are rendered ahead. */
    trevik?: { env?: { isPrerender?: boolean } };
  }
}
