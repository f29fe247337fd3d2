import { h, render } from "../../src/platform/components";
import { driver } from "../../src/render/driver/pipeline-driver";
import { Floors } from "./floors";
import { LongList } from "./long-list";
import { Pictures } from "./pictures";

function Page() {
  return (
    <main className="page">
      <header className="head">
        <h1>Page components</h1>
        <p>What campaign pages are made of. Scroll, tap, break something.</p>
      </header>
      <Floors />
      <Pictures />
      <LongList />
    </main>
  );
}

render(<Page />, document.getElementById("root")!, { driver });
