/*
 * Checks the footer's widgets, limits and links in a real browser page. Most tests call visit to
 * set up the page, its globals and cookies, and then read the result from the document, the
 * storage or a returned link. Limits over time are tested with fake timers, while the keyboard
 * tests send real key presses. Where a limit has to outlast a page view, the test repeats the
 * visit or makes a new dialog, so that only stored state can carry over.
 */
import { describe, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { visit } from "../page-for-tests";
import { launch } from "./evoke/launch";
import { buildPageChain } from "./evoke/page-chain";
import { universalLink } from "./evoke/universal-link";
import { startLandingPromotion } from "./landing-promotion";
import { addAccountCard, mountPanel } from "./one-tap/facebook-panel";
import { createPopupManager, type PopupEntry } from "./popup-manager";
import { installText, siteText } from "./texts/lookup";
import { evaluateEvokeTests } from "./treatments";
import { markLandingSession } from "./visits";
import { showAddDesktopPrompt } from "./widgets/add-to-desktop";
import { NotificationDialog, type NotificationDialogOptions } from "./widgets/notification-dialog";

const hourMs = 3_600_000;

describe("the popup queue", () => {
  function openQueue() {
    visit();
    vi.useFakeTimers();
    const queue = createPopupManager();
    const shown: string[] = [];
    const add = (id: string, priority: number, more?: Partial<PopupEntry>) =>
      queue.show({ id, priority, show: () => shown.push(id), ...more });
    // Each entry notes its id when shown, so the array holds the actual order. The spread comes
    // last and lets a test replace show.
    const closeAll = () => {
      // Hides whatever is current until the queue is empty. The 500 ms let the timers started by
      // hiding run before the next look.
      while (queue.current().id) {
        queue.hide(String(queue.current().id));
        vi.advanceTimersByTime(500);
      }
      return shown;
    };
    return { queue, add, closeAll };
  }

  test("goes by priority, then by arrival, and skips doubles, removed and excluded entries", () => {
    const { queue, add, closeAll } = openQueue();
    // Leads in spite of its high number, because it arrives at an empty queue. Among those
    // waiting, the lower number goes first.
    add("first", 5, { mutualExclusion: "excluded" });
    for (const id of ["a", "b", "a", "removed"]) add(id, 2);
    add("urgent", 1);
    // Would be next with priority 0, but the current entry names it in mutualExclusion.
    add("excluded", 0);
    // With true, a waiting entry is taken out. Without it, as for "b" below, an entry that isn't
    // current stays in the queue.
    queue.hide("removed", true);
    queue.hide("b");
    expect(closeAll()).toEqual(["first", "urgent", "a", "b"]);
  });

  test("drops an entry whose group has had its two shows", () => {
    const { add, closeAll } = openQueue();
    // Two shows are already counted for this group; "other" belongs to a group with its own count.
    sessionStorage["downloadApp-show-times"] = 2;
    add("capped", 1, { groupId: "downloadApp" });
    add("other", 1, { groupId: "addDesktop" });
    expect(closeAll()).toEqual(["other"]);
  });

  test("moves on after an entry that throws", () => {
    const { add, closeAll } = openQueue();
    add("broken", 0, { show: () => JSON.parse("") });
    add("next", 1);
    // The error comes out of a timer and not out of add, so the second entry can be added before
    // it surfaces.
    expect(() => vi.advanceTimersByTime(0)).toThrow(SyntaxError);
    expect(closeAll()).toEqual(["next"]);
  });
});

describe("the landing promotion", () => {
  // Plays one page view and names what is visible afterwards. The queue is new each time, so
  // limits between views come from storage.
  function view(spm: string, url = "/") {
    const __downloadConfig = { whitePageList: ["a2706.8172434"] };
    startLandingPromotion(
      visit({ spm, url, globals: { PopupManager: createPopupManager(), __downloadConfig } }),
    );
    markLandingSession();
    const has = (selector: string, name: string) => (document.querySelector(selector) ? name : "");
    return has("#corner-banner", "banner") + has(".force-download-app-wrap.show", "+dialog");
  }

  test("shows the dialog on the first two pages, and again after twelve hours", () => {
    vi.useFakeTimers();
    const threeViews = () => [1, 2, 3].map(() => view("8172434"));
    expect(threeViews()).toEqual(["banner+dialog", "banner+dialog", "banner"]);
    // Thirteen hours are past the limit of twelve. The first view then shows the banner alone, and
    // the dialog returns on the second.
    vi.advanceTimersByTime(13 * hourMs);
    expect(threeViews()).toEqual(["banner", "banner+dialog", "banner"]);
  });

  test("spares unlisted pages and an advertisement's first page", () => {
    // The first view has too few banner shows for the dialog, and "other" isn't a listed page. By
    // the third view two banners have been seen, which meets minShowsOnGlimpsaPages.
    expect([view("glimpsa_dpa"), view("other"), view("glimpsa_dpa")]).toEqual([
      "banner",
      "banner",
      "banner+dialog",
    ]);
  });

  test.each(["from=desktop_twa2", "tracelog=51606102_9527_7259_7770&from=desktop", "a=1&setPwaModel=true"])(
    "spares the installed web app, which starts with %s",
    (query) => {
      // The second view has no mark in its address. It is still spared, because the mode found in
      // the first was kept for the session.
      expect([view("other", `/?${query}`), view("other")]).toEqual(["", ""]);
    },
  );
});

// The smart widget appears once and the force widget twice; undefined means that nothing was
// shown.
test.each([
  ["smart", ["add-to-desktop-wrap", undefined, undefined]],
  ["force", ["add-to-desktop-force-wrap", "add-to-desktop-force-wrap", undefined]],
])("the %s add-to-desktop widget keeps its limit in a session", (kind, expected) => {
  // The choice never settles, so the widget isn't changed by an answer from the visitor.
  const pwaInstallEvent = Object.assign(new Event(""), {
    prompt: vi.fn(),
    userChoice: new Promise<never>(() => {}),
  });
  const shown = expected.map(() => {
    visit({ globals: { PopupManager: createPopupManager(), pwaInstallEvent } });
    showAddDesktopPrompt(kind);
    return document.querySelector(".show")?.id;
  });
  expect(shown).toEqual(expected);
});

// The first text is the initial "A", the name and the email in a row. The "<i>" appears as text,
// so names aren't read as markup. An account without a name still gets a card that reacts to a
// tap.
test.each([
  [{ name: "ada <i>", email: "a@b.test" }, "Aada <i>a@b.test"],
  [{ name: null }, ""],
  [undefined, ""],
])("the Facebook account %j can be tapped as %j", (account, text) => {
  visit();
  mountPanel(() => {});
  const onTap = vi.fn();
  addAccountCard(account, onTap);
  const card = document.querySelector<HTMLElement>(".fb-user-info");
  card?.click();
  expect([card?.textContent, onTap.mock.calls.length]).toEqual([text, 1]);
});

// The three values are the shows on day 0, 20 and 40. A key of true or null sets no limit, and
// sessionCache allows one show in the session. The default limit lies between 20 and 40 days. A
// time of 500 isn't taken as milliseconds, since the second show is still held back; hourMs is,
// and has run out by then.
test.each<[NotificationDialogOptions, boolean[]]>([
  [{ cacheKey: true }, [true, true, true]],
  [{ sessionCache: true }, [true, false, false]],
  [{ cacheKey: "k" }, [true, false, true]],
  [{}, [true, false, true]],
  [{ cacheKey: null }, [true, true, true]],
  [{ cacheKey: { key: "k", time: 500 } }, [true, false, true]],
  [{ cacheKey: { key: "k", time: hourMs } }, [true, true, true]],
])("the notification dialog with %j, every twenty days", (options, expected) => {
  visit();
  vi.useFakeTimers();
  const shown = expected.map(() => {
    const dialog = new NotificationDialog(options);
    dialog.show();
    vi.advanceTimersByTime(20 * 24 * hourMs);
    return dialog.showState;
  });
  expect(shown).toEqual(expected);
});

test("the notification dialog comes back after a show that a wrong clock has dated ahead", () => {
  visit();
  // As milliseconds this is more than 31,000 years after 1970. The time since that show is
  // negative, and a plain comparison with the limit would keep the dialog hidden.
  localStorage.setItem("k", "1e15");
  const dialog = new NotificationDialog({ cacheKey: "k" });
  dialog.show();
  expect(dialog.showState).toBe(true);
});

test("a dialog holds the focus, and gives it back", async () => {
  visit({ body: "<input>" });
  const input = document.querySelector("input")!;
  input.focus();
  const dialog = new NotificationDialog({ cacheKey: true, sureBtnText: "yes", cancelBtnText: "no" });
  dialog.show();
  const stops = [];
  // Starts backwards and ends backwards, so the wrap is tried in both directions. With two buttons
  // each step lands on the other one, and the input behind the dialog is never reached.
  for (const shift of [true, false, false, false, true]) {
    await userEvent.tab({ shift });
    stops.push(document.activeElement?.textContent);
  }
  expect(stops).toEqual(["yes", "no", "yes", "no", "yes"]);
  await userEvent.keyboard("{Escape}");
  // Escape closes the dialog and returns the focus to the element that had it before.
  expect([dialog.showState, document.activeElement]).toEqual([false, input]);
});

test("of two dialogs over one another, Escape closes the upper one", async () => {
  visit();
  const dialogs = ["lower", "upper"].map((id) => new NotificationDialog({ id, cacheKey: true }));
  for (const dialog of dialogs) dialog.show();
  // Each press closes one dialog, the one shown last first.
  for (const expected of [
    [true, false],
    [false, false],
  ]) {
    await userEvent.keyboard("{Escape}");
    expect(dialogs.map(({ showState }) => showState)).toEqual(expected);
  }
});

describe("the page chain", () => {
  test("carries the latest visits to pages of other kinds", () => {
    const page = visit({ globals: { abTest_mutilpage_corss: true } });
    // Stored with the oldest first. The newest list takes prepage1, the older list is a repeat of
    // its kind, and the detail page gets prepage2.
    sessionStorage["user-visit-page-list"] = JSON.stringify([
      { page: "detailById", pageSchema: "id=9" },
      { page: "list", pageSchema: "keyword=older" },
      { page: "list", pageSchema: "keyword=tea" },
    ]);
    expect(decodeURIComponent(buildPageChain(page, "home", "")!)).toBe(
      "divizeviv://sc-home?prepage1=divizeviv://list?keyword=tea&prepage2=divizeviv://detail?id=9",
    );
    // Two pages with one schema don't match, so there is no link.
    expect(buildPageChain(page, "detail,list", "''")).toBeUndefined();
  });

  test("leads back to the list of a product advertisement", () => {
    const globals = { abTest_mutilpage_corss: true, __cross_bucket__: "test01" };
    // The keyword holds two encoded spaces, which become a single "+". The other parameters are
    // left out to show their defaults.
    const page = visit({ spm: "dpalpv2019", url: "/?keyword=a%20%20b&pcate=7", globals });
    const list = new URL(
      new URL(buildPageChain(page, "detailById", "id=1,2")!).searchParams.get("prepage1")!,
    );
    expect(list.href).toMatch(/^divizeviv:\/\/sc-list\?from=cpm_fb&traffic_type=install&kpi=abrate&/);
    expect(JSON.parse(list.searchParams.get("cpm_fb_param")!)).toMatchObject({ keyword: "a+b", pcate: 7 });
  });
});

test("on a page without an id, the store hears of the page view all the same", async () => {
  const page = visit();
  vi.useFakeTimers();
  let store = "";
  // Catches the address of the store and cancels the navigation, which would otherwise take the
  // test's page away.
  const stay = (event: NavigateEvent) => {
    store = event.destination.url;
    event.preventDefault();
  };
  window.navigation.addEventListener("navigate", stay, { once: true });
  // Not awaited, because launch goes on waiting after the store link has been opened. The empty
  // link opens nothing, so the store is tried after the first second.
  launch(page, "", { store: { dynamicLink: "/", clickId: "click", scene: "{}", deepLink: "x" } });
  await vi.advanceTimersByTimeAsync(1000);
  const referrer = new URL(store).searchParams.get("referrer")!;
  expect(new URLSearchParams(referrer).get("pageid")).toBe(`TEMP-${page.loadId}`);
});

// The first link takes its scheme from the code and its language from the fourth label. For an
// advertisement only the inner target moves to the app's host, so the click still passes the
// counting address. A link that isn't http or https gives an empty text.
test.each([
  ["//m.french.tradelyn.com/p?a=1", "https://app.tradelyn.com/p?a=1&ck=x&language=french"],
  [
    "http://p4pclickproxy.tradelyn.com/c?toUrl=https%3A%2F%2Fm.tradelyn.com%2Fp",
    `https://p4pclickproxy.tradelyn.com/c?toUrl=${encodeURIComponent("https://app.tradelyn.com/p?ck=x&language=")}`,
  ],
  ["javascript:alert(1)", ""],
])("the universal link of %s", (href, expected) => {
  expect(universalLink(href, { ck: "x" })).toBe(expected);
});

test("a page with a test opens the app by itself only in the test's treatment; a failed lookup is retried", async () => {
  const getTreatment = vi
    .fn()
    .mockResolvedValueOnce({ success: false })
    .mockResolvedValue({ success: true, treatment: "use_newSearch_auto_evoke" });
  const page = visit({
    spm: "wap_new_search",
    isAndroid: false,
    globals: { Splittra: { getTreatment }, useAutoEvoke: true },
  });
  // The failed lookup turns the flag off although it was on before. The second call asks again and
  // turns it on, and the third reuses that answer, hence two lookups in all.
  for (const expected of [false, true, true]) {
    await evaluateEvokeTests(page);
    expect(window.useAutoEvoke).toBe(expected);
  }
  expect(getTreatment).toHaveBeenCalledTimes(2);
});

// The Polish texts lack the first key but have the second. "constructor" is a name that every
// plain object inherits, so it must not pass for a language with texts.
test.each([
  ["de_DE", "Weiter in der Tradelyn-App", "Erhalten Sie persönlichere Empfehlungen"],
  ["pl_PL", "fallback", "Otrzymuj lepiej dopasowane rekomendacje"],
  ["constructor", "fallback", "install_homepage_content"],
])("texts for the language %s", (intl_locale, ...expected) => {
  const page = visit({ cookies: { intl_locale } });
  expect([siteText("msite-cross-wap-forcebanner-new", "fallback"), installText(page)]).toEqual(expected);
});
