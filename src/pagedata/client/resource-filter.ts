import { parsePageUrl } from "../page-url";

declare global {
  interface Window {
    /** The files that the page has loaded already, in the form of `resWithoutHost`. */
    resource_filter_withoutHost?: string[];
  }
}

/** Knows which files have come in combos, so that native pages can leave them out of later ones. */
export class ResourceFilter {
  /** One entry for each combo: the paths of its files, joined by ",". */
  constructor(readonly resWithoutHost: string[] = []) {}

  addBaseComboRes(url: string) {
    const combo = parseCombo(url);
    if (combo) this.resWithoutHost.push(combo.files.map((file) => combo.path + file).join(","));
  }

  filterExistRes(url: string) {
    const combo = this.resWithoutHost.length > 0 && parseCombo(url);
    if (!combo) return url;
    const isNew = (file: string) => !this.resWithoutHost.some((paths) => paths.includes(combo.path + file));
    return `//${combo.host}${combo.path}??${combo.files.filter(isNew).join(",")}`;
  }
}

function parseCombo(url: string) {
  const [base, list] = url.split("??");
  const parts = base && list && parsePageUrl(base);
  return parts && { host: parts.host, path: parts.pathname, files: list.split(",") };
}
