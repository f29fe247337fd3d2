/*
 * Shows four floors of goods, each a title with a shelf of tracked links below it, and a line that
 * counts what those links reported. Three floors differ in nothing but their title's settings and
 * theme. The fourth keeps state, so that its module can be emptied, broken and opened again;
 * window events tell its title about the first and the last of these.
 */
import { type ComponentChildren, Guard, h, useState } from "../../src/platform/components";
import { FloorTitle } from "../../src/render/components/floor-title";
import { Picture } from "../../src/render/components/picture";
import { TrackerLink } from "../../src/render/components/tracker-link";
import { isPc, size } from "./device";
import { type Goods, goods, scene } from "./goods";
import { Records } from "./records";

/**
 * The names go by position, so they depend on the order of the shelves in `goods.ts`. Tea comes
 * last there although its floor is shown second.
 */
const [fruit, kitchen, cooked, tea] = goods.map(({ items }) => items) as [Goods[], Goods[], Goods[], Goods[]];

export function Floors() {
  return (
    <section className="floors" aria-label="Floors with their titles">
      <Floor id="fruit" settings={{ floorTitle: "Fresh this morning", floorSubTitle: "Picked before six" }}>
        <Shelf items={fruit} />
      </Floor>
      <Floor
        id="tea"
        settings={{
          floorTitle: "From the tea hills",
          floorTitlePic: scene("tea-hills"),
          floorTitlePicEnable: true,
          floorTitlePicHeight: 300,
          floorTitleLink: "/components?floor=tea",
        }}
        theme={{ floorPicTitlePicStyle: { objectFit: "cover" } }}
      >
        <Shelf items={tea} />
      </Floor>
      <Floor
        id="kitchen"
        settings={{ floorTitle: "For the kitchen" }}
        theme={{
          floorTitleBoxStyle: { justifyContent: "flex-start" },
          floorTitleIconStyle: { display: "none" },
          floorTitleTextStyle: { color: "#ffd98a" },
        }}
      >
        <Shelf items={kitchen} />
      </Floor>
      <FragileFloor />
      <Records />
    </section>
  );
}

interface FloorProps {
  id: string;
  settings: object;
  theme?: object;
  children?: ComponentChildren;
}

/**
 * The title's module id is derived from the floor's: `tea` gives `tea-floorTitle`. The same id is
 * the `data-spm` of the box around both title and content.
 */
function Floor({ id, settings, theme, children }: FloorProps) {
  return (
    <div data-spm={id}>
      <FloorTitle moduleId={`${id}-floorTitle`} data={{ isPlatformBuildIn: true, settings, theme }} />
      {children}
    </div>
  );
}

function Shelf({ items }: { items: Goods[] }) {
  // The count fills one row, five goods on a PC and three on a phone. The picture's box follows
  // the same choice: 344 by 290 units become 179px by 151px on a PC, and a phone gets 226rpx by
  // 200rpx. Positions in `data-spm` start at `d1`. The name is encoded because it becomes a value
  // in the tracking string, so `Navel oranges` travels as `Navel%20oranges`. `Records` picks out
  // these reports by the start of that string, so the two must change together.
  return (
    <div className="goods">
      {items.slice(0, isPc ? 5 : 3).map(({ id, name, price, image }, at) => (
        <TrackerLink
          key={id}
          href={`/components?goods=${id}`}
          style={{ display: "block" }}
          data-spm={`d${at + 1}`}
          data-track-params={{ trackInfo: `/shop.components.goods-----name=${encodeURIComponent(name)}` }}
        >
          <Picture
            source={{ uri: image }}
            alt=""
            style={{ width: size(isPc ? 344 : 226), height: size(isPc ? 290 : 200) }}
            resizeMode="cover"
          />
          <span>{name}</span>
          <b>¥{price}</b>
        </TrackerLink>
      ))}
    </div>
  );
}

/** A floor that can go wrong in the two ways in which real ones do. */
function FragileFloor() {
  // Serves as the floor's key. It lives above the keyed `Floor`, so it outlasts the remount that
  // it causes.
  const [round, setRound] = useState(0);
  const [state, setState] = useState<"full" | "empty" | "broken">("full");

  function sellOut() {
    // The title is rendered beside the module and not by it, so a module that renders nothing
    // can't remove it; the event asks for that.
    window.dispatchEvent(new CustomEvent("hideFloorTitle", { detail: { moduleId: "cooked" } }));
    setState("empty");
  }
  // Going from round 0 to 1 changes the key, so the floor is built anew, with a `Guard` that has
  // not yet met an error. Setting the state back to `full` alone would leave the old `Guard` in
  // place.
  function restock() {
    window.dispatchEvent(new Event("clearFloorTitle"));
    setRound(round + 1);
    setState("full");
  }

  return (
    <Floor key={round} id="cooked" settings={{ floorTitle: "Cooked today" }}>
      <Guard>
        <CookedToday state={state} />
      </Guard>
      <div className="try">
        {state === "full" ? (
          [
            <button key="empty" type="button" onClick={sellOut}>
              Sell out
            </button>,
            <button key="broken" type="button" onClick={() => setState("broken")}>
              Break the module
            </button>,
          ]
        ) : (
          <button type="button" onClick={restock}>
            Open again
          </button>
        )}
      </div>
    </Floor>
  );
}

function CookedToday({ state }: { state: string }) {
  // Thrown while rendering, and so within reach of the `Guard` around this component. An error
  // thrown in a click handler would not be.
  if (state === "broken") throw new Error("This module was broken on purpose.");
  return state === "full" ? <Shelf items={cooked} /> : null;
}
