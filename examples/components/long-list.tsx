/*
 * Shows a growing list in which every row reports when it appears and disappears. The rows call
 * back into `LongList`, which keeps three figures: rows in view, different rows seen, and rows in
 * the list. Nearing the end adds rounds, and each round repeats all the shelves.
 */
import { h, memo, useCallback, useState } from "../../src/platform/components";
import { Cell, Header, RecyclerView } from "../../src/platform/components/scrolling";
import { Picture } from "../../src/render/components/picture";
import { size } from "./device";
import { goods } from "./goods";

const roundsAtFirst = 8;
/**
 * 22 goods on the four shelves, so the 8 rounds at first make 176 rows, and each 4 further rounds
 * add 88.
 */
const goodsInRound = goods.reduce((sum, { items }) => sum + items.length, 0);

export function LongList() {
  const [rounds, setRounds] = useState(roundsAtFirst);
  const [inView, setInView] = useState(0);
  // Holds ids with their round in front, such as `1-orange`, because the same goods come back in
  // each round. A row that returns to view is not counted twice.
  const [seen, setSeen] = useState<ReadonlySet<string>>(new Set());

  // `enter` and `leave` keep their identity between renders, so the memoised rounds don't render
  // again whenever a count changes. The set is copied, since adding to the old one would hand back
  // the same object and cause no update.
  const enter = useCallback((id: string) => {
    setInView((count) => count + 1);
    setSeen((before) => new Set(before).add(id));
  }, []);
  const leave = useCallback(() => setInView((count) => count - 1), []);

  return (
    <section className="list">
      <h2>A long list</h2>
      <p className="about">Rows say when they come into view and leave it. More arrive near the end.</p>
      <div className="counts">
        <div>
          <b id="in-view">{inView}</b>
          <span>in view</span>
        </div>
        <div>
          <b id="seen-rows">{seen.size}</b>
          <span>seen so far</span>
        </div>
        <div>
          <b id="all-rows">{rounds * goodsInRound}</b>
          <span>in the list</span>
        </div>
      </div>
      <RecyclerView
        className="window"
        tabIndex={0}
        aria-label="Goods"
        onEndReached={() => setRounds(rounds + 4)}
      >
        {Array.from({ length: rounds }, (_, round) => (
          <Round key={round} round={round} enter={enter} leave={leave} />
        ))}
      </RecyclerView>
    </section>
  );
}

/**
 * Each prop must stay the same between renders for `memo` to skip a round.
 */
interface RoundProps {
  round: number;
  enter(id: string): void;
  leave(): void;
}

/** All shelves once. */
const Round = memo(({ round, enter, leave }: RoundProps) =>
  goods.map(({ shelf, items }, at) => (
    <div key={shelf}>
      <Header className="shelf">{shelf}</Header>
      {items.map(({ id, name, price, image }, place) => (
        <Cell key={id} className="row" onAppear={() => enter(`${round}-${id}`)} onDisappear={leave}>
          <Picture
            source={{ uri: image }}
            alt=""
            style={{ width: size(88), height: size(88) }}
            lazyload
            preload
          />
          <span>{name}</span>
          <small>¥{price}</small>
          <small>No. {round * goodsInRound + countBefore(at) + place + 1}</small>
        </Cell>
      ))}
    </div>
  )),
);

/**
 * Goods on the shelves before this one, 0 for the first. The first tea in round 1 is No. 39: 22
 * for the round before, 16 for the three shelves above, 0 for its place, and 1 because numbers
 * start at 1.
 */
const countBefore = (shelf: number) =>
  goods.slice(0, shelf).reduce((sum, { items }) => sum + items.length, 0);
