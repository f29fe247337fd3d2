/** `href` is an object on SVG elements. */
export type ResourceElement = Element & { src?: string; href?: string | SVGAnimatedString; rel?: string };

const resourceTypes = { other: -1, image: 1, styleSheet: 2, script: 3, video: 11 };

/** The collector's code for the `w_type` of a failed resource. */
export function resourceType({ tagName, rel = "" }: ResourceElement) {
  switch (tagName.toLowerCase()) {
    case "img":
      return resourceTypes.image;
    case "link":
      return rel.toLowerCase() === "stylesheet" ? resourceTypes.styleSheet : resourceTypes.other;
    case "script":
      return resourceTypes.script;
    case "video":
      return resourceTypes.video;
    default:
      return resourceTypes.other;
  }
}

export const resourceUrl = ({ src, href }: ResourceElement) =>
  src || (typeof href === "object" ? href.baseVal : href);
