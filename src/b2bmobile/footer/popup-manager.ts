import { attempt, guarded, throwLater } from "../../shared/guarded";
import { pageQuery } from "../../shared/urls/query";
import { countInSession, getLocal, sessionNumber } from "../common/storage";

export interface PopupEntry {
  /** By convention the id of the widget's element. */
  id: string;
  /** Smaller numbers come first. */
  priority: number;
  /** Shows the widget, or refuses by calling the manager's `hide`. */
  show(): void;
  /** Called when the manager hides the entry; must not call the manager's `hide`. */
  hide?(): void;
  /** A group's widgets show only twice in a session. */
  groupId?: string;
  /** The id of an entry that may not follow this one. */
  mutualExclusion?: string;
}

/** `PopupManager`: one popup at a time, the most important first. */
export interface PopupQueue {
  show(entry: PopupEntry): void;
  /** Ends the current entry's turn. With `remove`, takes a waiting entry out. */
  hide(id: string, remove?: boolean): void;
  /** The waiting entries; pages spell it so. */
  quque(): PopupEntry[];
  current(): Partial<PopupEntry>;
}

const maxShowsPerGroup = 2;
const pauseBetweenPopupsMs = 500;

const counterKey = (groupId: string) =>
  groupId === "downloadApp" ? "downloadApp-show-times" : "addDesktop-show-times";

export const showsOfGroup = (groupId: string) => sessionNumber(counterKey(groupId));

/** Widgets count themselves, since some show without the queue. */
export const countShow = (groupId: "downloadApp" | "addDesktop") => countInSession(counterKey(groupId));

export function createPopupManager(): PopupQueue {
  const isDebugging = pageQuery().debug === "true" || Boolean(getLocal("now-in-debug-model"));
  const queue: PopupEntry[] = [];
  let current: PopupEntry | undefined;
  let excludedId = "";

  function log(id: string, method: "show" | "hide", refusal?: string) {
    const outcome = refusal ? `失败了 ，原因是： ${refusal} ` : "成功了 ";
    if (isDebugging) console.log(`${id} 尝试调用 ${method} 方法，${outcome}`);
  }

  function showNext(triggerId: string) {
    const [entry] = queue;
    if (!entry) return;
    if (current) return log(triggerId, "show", `当前 ${current.id} 正在显示`);
    queue.shift();
    const { id, groupId } = entry;
    if (id === excludedId) {
      showNext(id);
      log(id, "show", `和${id}这个组件互斥`);
    } else if (groupId && showsOfGroup(groupId) >= maxShowsPerGroup) {
      log(id, "show", `当前session内，${groupId}组内，已经显示了2次`);
    } else {
      giveTurn(entry);
    }
  }

  function giveTurn(entry: PopupEntry) {
    current = entry;
    attempt(
      () => entry.show(),
      (error) => {
        // It would never end its turn.
        hide(entry.id);
        throwLater(error);
      },
    );
    log(entry.id, "show");
    excludedId = entry.mutualExclusion ?? "";
  }

  function hide(id: string, remove = false) {
    if (current && current.id === id) {
      guarded(current.hide, current);
      current = undefined;
      log(id, "hide");
      setTimeout(() => showNext(id), pauseBetweenPopupsMs);
    } else if (remove) {
      const index = queue.findIndex((entry) => entry.id === id);
      if (index >= 0) queue.splice(index, 1);
    }
  }

  return {
    show(entry) {
      if (queue.some(({ id }) => id === entry.id)) return;
      // Not `sort`: in older browsers it reorders entries of equal priority.
      const before = queue.findIndex(({ priority }) => priority > entry.priority);
      queue.splice(before < 0 ? queue.length : before, 0, entry);
      showNext(entry.id);
    },
    hide,
    quque: () => queue,
    current: () => current ?? {},
  };
}
