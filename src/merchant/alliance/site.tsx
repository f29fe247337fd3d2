import { h, useLayoutEffect, useState } from "../../platform/components";
import type { UnknownRecord } from "../../shared/values/objects";
import { AllianceHeader } from "./header";
import { AllianceHome } from "./home/home";
import { MediaChannels, Mission, Organisation } from "./screens/about";
import { CooperationCase } from "./screens/cooperation-case";
import { Joining, Members } from "./screens/join";
import { readSiteData } from "./site-data";
import "./alliance.css";

const screens = {
  index: AllianceHome,
  about1: Mission,
  about2: MediaChannels,
  about3: Organisation,
  join1: Members,
  join2: Joining,
  case2: CooperationCase,
};

/** The header, and one screen below it. Screens have no URLs: each load of the page starts on the first one. */
export default function AllianceSite({ data }: { data: UnknownRecord }) {
  const [path, getPath] = useState("index");
  useLayoutEffect(() => {
    const timer = setTimeout(initStyle, 0);
    return () => clearTimeout(timer);
  }, []);

  const Screen = Object.entries(screens).find(([key]) => key === path)?.[1];
  return (
    <div className="alliance">
      <AllianceHeader getPath={getPath} />
      {Screen && <Screen {...readSiteData(data)} />}
    </div>
  );
}

/** The service market's page is narrower than this site, which takes the whole window. */
function initStyle() {
  const listFrame = document.getElementById("recyclerview")?.parentElement;
  const moduleContainer = document.querySelector<HTMLElement>(".mui-mosaiko-module");
  for (const frame of [document.getElementById("content"), listFrame, moduleContainer]) {
    frame?.style.setProperty("width", "100%");
  }
  listFrame?.style.setProperty("min-height", "100%");
}
