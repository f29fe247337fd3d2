import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Guard, h, memo, render, useState, View } from ".";

let container: HTMLElement;

beforeEach(() => {
  container = document.body.appendChild(document.createElement("div"));
});

afterEach(() => {
  render(null, container);
  container.remove();
});

const markup = (text: string) => {
  container.innerHTML = text;
  return Array.from(container.querySelectorAll("*"));
};

test("leaves alone what the container holds, also when it draws again", () => {
  const [style, page] = markup("<style></style><div class='ssr'></div>");
  render(<div id="a" />, container);
  const own = container.lastChild;
  render([<p key="p" />, <div key="a" id="b" />], container);
  expect(Array.from(container.children).slice(0, 2)).toEqual([style, page]);
  expect(own).not.toBe(page);
  render(null, container);
  expect(Array.from(container.childNodes)).toEqual([style, page]);
});

test("takes over markup and puts it right", () => {
  const [list, first, , stale] = markup(
    `<div id="list" title="old" style="color: red; top: 1px"><p id="gone" class="x">one</p><i></i></div> <div>left over</div>`,
  );
  const clicked = vi.fn();
  const tree = (text: string) => (
    <div id="list" style={{ color: "blue" }}>
      <p className="a">
        <button type="button" onClick={clicked}>
          {text}
        </button>
      </p>
    </div>
  );
  render(tree("two"), container, { hydrate: true });
  expect(container.childNodes).toHaveLength(1);
  expect(container.firstChild).toBe(list);
  expect(list!.firstChild).toBe(first);
  expect(stale!.isConnected).toBe(false);
  expect(list!.outerHTML).toBe(
    '<div id="list" style="color: blue;"><p class="a"><button type="button">two</button></p></div>',
  );
  (first!.firstChild as HTMLElement).click();
  expect(clicked).toHaveBeenCalledOnce();

  container.append("added later");
  render(tree("three"), container, { hydrate: true });
  expect(container.textContent).toBe("threeadded later");
});

test("writes properties as documents need them", () => {
  const props: any = { className: "a", class: "b", "data-track-params": { trackInfo: "x" } };
  render(<p {...props} spm-id="1.2" style={[{ width: 75 }, { top: 0 }] as any} />, container);
  expect(container.innerHTML).toBe(
    '<p class="a b" data-track-params="{&quot;trackInfo&quot;:&quot;x&quot;}" spm-id="1.2" style="width: 10vw; top: 0vw;"></p>',
  );
  render(<p class="b" />, container);
  expect(container.innerHTML).toBe('<p class="b" style=""></p>');
});

test("a module that throws takes only itself away", async () => {
  const onError = vi.fn();
  let breakLater: (value: boolean) => void;
  const Broken = ({ isBroken = true }) => {
    if (isBroken) throw new Error("broken");
    return <b>works</b>;
  };
  const BreaksLater = () => {
    const [isBroken, set] = useState(false);
    breakLater = set;
    return <Broken isBroken={isBroken} />;
  };
  const modules = [Broken, BreaksLater, () => <i>fine</i>];
  render(
    <div>
      {modules.map((Module, index) => (
        <View key={index}>
          <Guard onError={onError}>
            <Module />
          </Guard>
        </View>
      ))}
    </div>,
    container,
  );
  await vi.waitFor(() => expect(container.textContent).toBe("worksfine"));
  breakLater!(true);
  await vi.waitFor(() => expect(container.textContent).toBe("fine"));
  expect(onError).toHaveBeenCalledTimes(2);
});

test("one that throws while markup is taken over leaves the others their nodes", async () => {
  const [, , , fine] = markup("<main><div><b>old</b></div><div><i>fine</i></div></main>");
  const Broken = () => {
    throw new Error("broken");
  };
  const tree = (
    <main>
      <View>
        <Guard onError={() => {}}>
          <Broken />
        </Guard>
      </View>
      <View>
        <i>fine</i>
      </View>
    </main>
  );
  render(tree, container, { hydrate: true });
  await vi.waitFor(() => expect(container.innerHTML).toBe("<main><div></div><div><i>fine</i></div></main>"));
  expect(fine!.isConnected).toBe(true);
});

test("a remembered component draws again only for new properties", () => {
  const draw = vi.fn(({ text }: { text: string }) => <p>{text}</p>);
  const Remembered = memo(draw);
  for (const text of ["a", "a", "b"]) render(<Remembered text={text} />, container);
  expect(draw).toHaveBeenCalledTimes(2);
  expect(container.textContent).toBe("b");
});
