import { readPages } from "../../build/pages.ts";

export type VisitDevice = "iphone" | "desktop";

export interface Visit {
  name: string;
  device: VisitDevice;
  url: string;
}

/** Every page that ships, once for each size that it is made for. */
export async function shippedVisits(): Promise<Visit[]> {
  const pages = (await readPages()).filter((page) => !page.isExample);
  return pages.flatMap(({ name, host, path, device, samples = {} }) => {
    const [query = ""] = Object.values(samples);
    const sizes: VisitDevice[] = device ? [device === "phone" ? "iphone" : "desktop"] : ["iphone", "desktop"];
    return sizes.map((size) => ({ name, device: size, url: `https://${host}${path}${query}` }));
  });
}
