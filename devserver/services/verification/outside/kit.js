// What the four fake widgets are made of.
window.captchaKit ??= (() => {
  // Read once, so the resources must be set before this script first runs; later runs keep the
  // first kit and its styles.
  const { styles, texts } = window.captchaResources;
  const english = {
    SLIDE: "Please slide to verify",
    LOADING: "Loading...",
    SUCCESS: "Verified",
    FAIL: "That didn't work, try again",
    ERROR: "Network error",
    PUZZLE: "Fit the piece into the gap",
    SCRATCH: "Slide until the star is in view",
    QUIZ: "Tap the orange",
  };
  const chinese = { PUZZLE: "拖动滑块完成拼图", SCRATCH: "拖动滑块，露出整颗星星", QUIZ: "请点击图中的橙子" };
  const keyStep = 5;
  const requestTimeoutMs = 10_000;

  function make(tag, className, properties, ...children) {
    const element = Object.assign(document.createElement(tag), { className }, properties);
    element.append(...children);
    return element;
  }
  document.head.append(make("style", "", {}, styles));

  // Later layers win: English, the locale's texts, the Chinese prompts for "cn" and "tw", then the
  // overrides. Empty overrides are dropped, so they can't blank a text.
  function textsOf(locale, overrides = {}) {
    const given = Object.entries(overrides).filter(([, text]) => text);
    const own = { ...texts[locale], ...((locale === "cn" || locale === "tw") && chinese) };
    return { ...english, ...own, ...Object.fromEntries(given) };
  }

  /** A handle on a track. Positions are percentages; `onRelease` gets all that the handle went through. */
  function track(prompt, { onMove, onRelease }) {
    const label = make("span", "hmxq-label", { dir: "auto" }, prompt);
    const handle = make("div", "hmxq-handle", { tabIndex: 0 }, "»");
    const element = make("div", "hmxq-track", {}, label, handle);
    handle.setAttribute("role", "slider");
    handle.setAttribute("aria-label", prompt);
    label.setAttribute("role", "status");
    let moves = [];
    let startX;
    const isLocked = () => /busy|passed/.test(element.dataset.state);

    function moveTo(position) {
      const clamped = Math.round(Math.min(100, Math.max(0, position)));
      moves.push(clamped);
      element.style.setProperty("--share", clamped / 100);
      handle.setAttribute("aria-valuenow", clamped);
      onMove?.(clamped);
    }
    /** "idle" and "failed" put the handle back; "busy" and "passed" hold it. */
    function show(state, text = prompt) {
      element.dataset.state = state;
      label.textContent = text;
      if (isLocked()) return;
      // `moveTo(0)` records a move of its own, so the list is emptied after it. Otherwise a mere
      // click would count as a drag in `release`.
      moveTo(0);
      moves = [];
    }
    const release = () => moves.length && !isLocked() && onRelease(moves);

    handle.onpointerdown = (event) => {
      if (isLocked()) return;
      startX = event.clientX;
      handle.setPointerCapture(event.pointerId);
      show("idle");
    };
    // Without a press `startX` is undefined, and hovering does nothing. The handle can travel the
    // track's width less its own: with a track of 300 and a handle of 40, a pointer 130 to the
    // right gives 130 / 260, so 50.
    handle.onpointermove = ({ clientX }) => {
      if (startX !== undefined)
        moveTo(((clientX - startX) / (element.clientWidth - handle.offsetWidth)) * 100);
    };
    handle.onpointerup = handle.onpointercancel = () => {
      startX = undefined;
      release();
    };
    // An arrow key moves the handle by 5, so twenty presses to the right reach 100, which releases
    // it without Enter. A stop before the end needs Enter.
    handle.onkeydown = ({ key }) => {
      const step = { ArrowRight: keyStep, ArrowLeft: -keyStep }[key];
      if (step && !isLocked()) moveTo((moves[moves.length - 1] ?? 0) + step);
      if (key === "Enter" || moves[moves.length - 1] === 100) release();
    };
    show("idle");
    return { element, show };
  }

  /** Resolves with the response's JSON and the transport. With an answer it is a POST. */
  const call = (url, x5secdata, answer) =>
    new Promise((resolve, reject) => {
      const xhr = new XMLHttpRequest();
      xhr.open(answer === undefined ? "GET" : "POST", `${url}?x5secdata=${x5secdata}`);
      xhr.responseType = "json";
      xhr.timeout = requestTimeoutMs;
      // `loadend` also follows errors and timeouts, where the status is 0. A body that isn't JSON
      // leaves the response null, so that rejects too.
      xhr.onloadend = () => (xhr.status === 200 && xhr.response ? resolve([xhr.response, xhr]) : reject());
      // For a GET the browser ignores this body.
      xhr.send(new URLSearchParams({ answer }));
    });

  /** An image with a mark, and a track whose handle has to stop at it. `kind` decides how the two look. */
  async function puzzle(
    kind,
    prompt,
    { renderTo, language, x5secdata },
    { questionUrl, answerUrl, ...events },
  ) {
    const words = textsOf(language);
    const stage = make("div", `hmxq-stage ${kind}`, {}, make("i", "hmxq-mark"), make("i", "hmxq-mover"));
    // The last position alone is sent as the answer. If that request or the one for the next
    // question fails, the handle goes back and the error shows.
    const slider = track(words[prompt], {
      onMove: (position) => stage.style.setProperty("--share", position / 100),
      onRelease: (moves) => answer(moves[moves.length - 1]).catch(() => slider.show("failed", words.ERROR)),
    });
    async function ask() {
      const [{ image, position }] = await call(questionUrl, x5secdata);
      stage.style.backgroundImage = `url(${image})`;
      stage.style.setProperty("--target", position / 100);
    }
    async function answer(position) {
      slider.show("busy", words.LOADING);
      events.onAttempt?.();
      const [result, transport] = await call(answerUrl, x5secdata, position);
      if (result.code === 0) {
        slider.show("passed", words.SUCCESS);
        return events.onPass(result, transport);
      }
      events.onFail(result.code);
      // The next question is fetched before the handle is let go, as the server takes one answer
      // for each. "busy" holds the handle until the mark has its new place.
      await ask();
      slider.show("failed", words.FAIL);
    }
    // Without a first question neither the image nor the track is added, just the error text.
    try {
      await ask();
    } catch {
      renderTo.append(make("p", "hmxq-menu", {}, `${words.ERROR} ${words.SNRQMARK ?? ""}`));
      return events.onError();
    }
    renderTo.append(stage, slider.element);
    events.onReady();
  }

  return { make, textsOf, track, call, puzzle };
})();
