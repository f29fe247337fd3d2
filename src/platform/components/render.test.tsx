/*
 * Tests rendering, hydration, refs, attributes, guards and memo by drawing small trees and
 * comparing the DOM that results. Nearly all draw into a container that is made afresh before each
 * test, then unmounted and removed after it. The hydration tests first fill it through markup and
 * keep the elements it returns, so that they can tell by identity whether a node was reused or
 * replaced.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Guard, h, Link, memo, render, useState, View } from ".";

let container: HTMLElement;

beforeEach(() => {
  container = document.body.appendChild(document.createElement("div"));
});

afterEach(() => {
  // Removing the element alone would neither clear refs nor run the unmounting of components.
  render(null, container);
  container.remove();
});

/**
 * The elements come in document order, a parent before its children, and text nodes are left out;
 * the tests pick them by position.
 */
const markup = (html: string) => {
  container.innerHTML = html;
  return Array.from(container.querySelectorAll("*"));
};

test("leaves alone what the container holds, also when it renders again", () => {
  const [style, page] = markup("<style></style><div class='ssr'></div>");
  render(<div id="a" />, container);
  const own = container.lastChild;
  render([<p key="p" />, <div key="a" id="b" />], container);
  expect(Array.from(container.children).slice(0, 2)).toEqual([style, page]);
  // Rendering straight into the container would have let preact take over the div that was already
  // there.
  expect(own).not.toBe(page);
  render(null, container);
  expect(Array.from(container.childNodes)).toEqual([style, page]);
});

test("hydration reuses the markup and corrects it", () => {
  // In order: the outer div, its p, the i that is passed over, and the div after the list.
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
  // The space and the second div behind the list are gone too, since the tree has no place for
  // them.
  expect(container.childNodes).toHaveLength(1);
  expect(container.firstChild).toBe(list);
  expect(list!.firstChild).toBe(first);
  expect(stale!.isConnected).toBe(false);
  // The title, the p's id and the top property occur only in the markup, so they have to be
  // removed, not just overwritten.
  expect(list!.outerHTML).toBe(
    '<div id="list" style="color: blue;"><p class="a"><button type="button">two</button></p></div>',
  );
  // The markup had plain text here, so this button was created while its parent p was reused.
  (first!.firstChild as HTMLElement).click();
  expect(clicked).toHaveBeenCalledOnce();

  container.append("added later");
  // The container has a root by now, so this is a plain update despite the option, and the text
  // added after the first render stays.
  render(tree("three"), container, { hydrate: true });
  expect(container.textContent).toBe("threeadded later");
});

test("hydration keeps top-level text and the tree's own refs and empty attributes", () => {
  const [image] = markup(`text<img alt="" title="old">left over`);
  const ref = { current: null };
  render(["text", <img key="image" alt="" ref={ref} />], container, { hydrate: true });
  // The title goes because the tree doesn't set it, while the empty alt stays because the tree
  // does.
  expect(container.innerHTML).toBe('text<img alt="">');
  expect(ref.current).toBe(image);
});

test("after unmounting, a container can be hydrated", () => {
  render(<p>first</p>, container);
  render(null, container);
  const [paragraph] = markup("<p>server</p>");
  // Unmounting has made render forget the container. Otherwise hydrate would be ignored, and the
  // new paragraph would be added beside the server's.
  render(<p>second</p>, container, { hydrate: true });
  expect(Array.from(container.childNodes)).toEqual([paragraph]);
  expect(container.firstChild).toBe(paragraph);
});

test("an element's own ref works as usual beside its appear handlers", () => {
  const callback = vi.fn();
  const object = { current: null };
  for (let renders = 0; renders < 2; renders++) {
    // New functions for each render, so the second one changes the handlers while the refs stay
    // the same.
    const handlers = { onAppear() {}, onPreAppear() {} };
    render(
      <View ref={callback} {...handlers}>
        <View ref={object} {...handlers} />
      </View>,
      container,
    );
  }
  const outer = container.firstChild!;
  expect(object.current).toBe(outer.firstChild);
  render(null, container);
  // One call with the element and one with null: the second render must not detach the ref and
  // attach it again.
  expect(callback.mock.calls).toEqual([[outer], [null]]);
  expect(object.current).toBeNull();
});

// Browsers ignore leading spaces and line breaks in a URL's scheme, and an array becomes its
// joined text, so the first three rows are all script URLs.
test.each<[unknown, boolean]>([
  ["javascript:alert(1)", false],
  [" Java\nScript:alert(1)", false],
  [["javascript:alert(1)"], false],
  ["vendaro://item?id=1", true],
  ["/goods", true],
])("links and frames to %j: allowed is %s", (url: any, isAllowed) => {
  // Detached, so that the frame loads nothing.
  const detached = document.createElement("div");
  render([<Link key="link" href={url} />, <iframe key="frame" title="frame" src={url} />], detached);
  // Both elements are drawn in either case; only the attribute may be missing.
  expect(detached.children).toHaveLength(2);
  expect(detached.querySelectorAll("a[href], iframe[src]")).toHaveLength(isAllowed ? 2 : 0);
});

test("turns props into attributes", () => {
  const props: any = { className: "a", class: "b", "data-track-params": { trackInfo: "x" } };
  render(<p {...props} spm-id="1.2" style={[{ width: 75 }, { top: 0 }] as any} />, container);
  // Both class props are joined, the object is written as JSON, and 75 of 750 design units make
  // 10vw.
  expect(container.innerHTML).toBe(
    '<p class="a b" data-track-params="{&quot;trackInfo&quot;:&quot;x&quot;}" spm-id="1.2" style="width: 10vw; top: 0vw;"></p>',
  );
  render(<p class="b" />, container);
  expect(container.innerHTML).toBe('<p class="b" style=""></p>');
});

test("a module that throws removes only itself", async () => {
  const onError = vi.fn();
  let breakLater: (value: boolean) => void;
  // Broken by default, so that it throws when it is drawn without props.
  const Broken = ({ isBroken = true }) => {
    if (isBroken) throw new Error("broken");
    return <b>works</b>;
  };
  const BreaksLater = () => {
    const [isBroken, set] = useState(false);
    // Hands the setter out, so that the test can make this module throw after it has been drawn
    // well.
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
  // Once for the module that throws at first, and once for the one that breaks later.
  expect(onError).toHaveBeenCalledTimes(2);
});

test("an undefined component costs its module, and is no text on the page", async () => {
  // As from a module of another build, which doesn't export it.
  const Card: any = undefined;
  const Goods = () => (
    <p>
      {["a", "b"].map((name) => (
        <Card key={name} name={name} />
      ))}
    </p>
  );
  const onError = vi.fn();
  render(
    <div>
      <Guard onError={onError}>
        <Goods />
      </Guard>
      fine
    </div>,
    container,
  );
  await vi.waitFor(() => expect(container.innerHTML).toBe("<div>fine</div>"));
  // Two cards are undefined, yet the guard reports once and gives up the whole paragraph.
  expect(onError).toHaveBeenCalledOnce();
});

test("a module that throws during hydration leaves the others their nodes", async () => {
  // The fourth element is the second module's div, after the main, the first div and its b.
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
  // Equal markup could also come from a new node; this shows that the original one is still in
  // use.
  expect(fine!.isConnected).toBe(true);
});

test("a memoised component renders again only for new props", () => {
  const component = vi.fn(({ text }: { text: string }) => <p>{text}</p>);
  const Memoised = memo(component);
  for (const text of ["a", "a", "b"]) render(<Memoised text={text} />, container);
  // The second "a" arrives in a new props object but compares as equal, so only the first and
  // third renders reach the component.
  expect(component).toHaveBeenCalledTimes(2);
  expect(container.textContent).toBe("b");
});
