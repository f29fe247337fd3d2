/*
 * Mounts the floors, the images and the long list into `#root`, with the pipeline driver passed to
 * `render`.
 */
import { h, render } from "../../src/platform/components";
import { driver } from "../../src/render/driver/pipeline-driver";
import { Floors } from "./floors";
import { Images } from "./images";
import { LongList } from "./long-list";

function Page() {
  return (
    <main className="page">
      <Floors />
      <Images />
      <LongList />
    </main>
  );
}

render(<Page />, document.getElementById("root")!, { driver });
