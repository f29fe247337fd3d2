/*
 * Turns the component list in `window.$page` into the sections of the page. An entry's name picks
 * the renderer, and its uuid picks the data from `window.$data`. The list is empty in the first
 * render and is read once, in the layout effect, so later changes to the two globals don't show. A
 * section that throws is reported under its module's name.
 */
import { type ComponentType, Guard, h, useLayoutEffect, useState } from "../../platform/components";
import { asArray, asRecord, hasOwn } from "../../shared/values/objects";
import { BottomBar } from "./blocks/bottom-bar";
import { Hardware } from "./blocks/hardware";
import { Industry } from "./blocks/industry";
import { developmentData } from "./copy/development-data";
import { developmentSchema } from "./copy/development-schema";
import { NavigationBar } from "./navigation/navigation-bar";
import { startStickyNavigation } from "./navigation/sticky-navigation";
import { readTexts, type SectionProps } from "./page-data";
import { Banner } from "./sections/banner";
import { Footer } from "./sections/footer";
import { Intro } from "./sections/intro";
import { Products } from "./sections/products";
import { Security } from "./sections/security";
import { Slogan } from "./sections/slogan";
import { tracker } from "./tracking";

declare global {
  interface Window {
    /** The data of each component of `$page`, by its uuid. */
    $data?: unknown;
  }
}

/**
 * Keyed by the third part of a component's name, as `readComponents` cuts it out.
 */
const renderers: Record<string, ComponentType<SectionProps>> = {
  nav: NavigationBar,
  slogan: Slogan,
  banner: Banner,
  superProduct: Products,
  intro: Intro,
  security: Security,
  footer: Footer,
  bottom: BottomBar,
  // Listed by themselves, these two blocks take their fields from their data entry.
  hardware: ({ data }) => (
    <Hardware {...readTexts(data, "title", "desc", "image", "keyType")} offers={asRecord(data).offers} />
  ),
  industry: ({ data }) => (
    <Industry {...readTexts(data, "title", "desc", "href", "keyType")} list={asRecord(data).list} />
  ),
};

function readComponents() {
  return asArray(window.$page?.components).map((entry) => {
    const { uuid = "", name = "", version } = readTexts(entry, "uuid", "name", "version");
    // "a--b--nav" gives "nav". A name of fewer than three parts gives "", which has no renderer,
    // so `Root` skips the entry.
    const [, , module = ""] = name.split("--");
    return { uuid, module, version, data: asRecord(window.$data)[uuid] };
  });
}

function seedOnDevelopmentHost() {
  // One global that is already set is enough to stop the seeding, so real data is never mixed with
  // development data.
  if (!location.href.includes("localhost") || window.$page || window.$data) return;
  window.$page = developmentSchema();
  window.$data = developmentData();
}

export function Root() {
  // Has to run before the layout effect, which reads the globals set here.
  seedOnDevelopmentHost();
  const [components, setComponents] = useState<ReturnType<typeof readComponents>>([]);

  useLayoutEffect(() => {
    setComponents(readComponents());
    startStickyNavigation();
  }, []);

  return (
    <div className="home-page">
      {components.map(({ uuid, module, data }) => {
        // `hasOwn` keeps a module called "constructor", say, from finding an inherited member.
        // Unknown modules draw nothing.
        const Renderer = hasOwn(renderers, module) && renderers[module];
        return (
          Renderer && (
            <Guard key={uuid} onError={(error) => tracker().reportError(error, module)}>
              <Renderer data={data} />
            </Guard>
          )
        );
      })}
      <BottomBar />
    </div>
  );
}
