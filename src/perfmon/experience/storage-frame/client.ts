/*
 * Gives a page asynchronous access to storage and events behind an iframe of another origin, by
 * JSON messages. Requests carry an id, under which a promise waits for the response; events carry
 * a key, by which repeats are recognized. Until the frame's first message arrives, outgoing
 * messages are held in `unsent`. Call `destroy` when done, as the frame may be shared and has to
 * be released.
 */
import { attempt, guarded } from "../../../shared/guarded";
import { passiveCapture } from "../../../shared/reporting/user-actions";
import { storageFrameUrl } from "../../../shared/settings/experience-sdk";
import { asRecord, type UnknownRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { randomString } from "../../../shared/values/random-ids";
import { acquireFrame, frameUrl, releaseFrame } from "./frames";
import { defaultOptions, messageTypes, pageUrl, type StorageOptions } from "./protocol";

type Listener = (data: unknown) => void;

const sessionEvents = ["mousedown", "touchstart", "beforeunload"];
const idLength = 11;

// Clients share a frame and hear each other's responses, so request ids are unique on the page.
let requestCount = 0;
/**
 * The counter tells requests of this module apart, and the suffix tells them from those of another
 * copy on the page, which also counts from 0.
 */
let idSuffix: string | undefined;

/** Values and events that pages of different domains share, through a hidden frame. Requests have no timeout. */
export class CrossDomainStorage {
  private readonly url: URL;
  private readonly frame: HTMLIFrameElement;
  /** Undefined once the frame is ready. */
  private unsent: UnknownRecord[] | undefined = [];
  /**
   * By request id; each entry is removed once its response has come.
   */
  private readonly waiters = new Map<unknown, (value: unknown) => void>();
  private readonly listeners = new Map<unknown, Listener[]>();
  private readonly seenEventKeys = new Set<unknown>();
  private isDestroyed = false;

  constructor(url = storageFrameUrl, options?: StorageOptions) {
    const merged = { ...defaultOptions, ...options };
    this.url = frameUrl(url, merged);
    this.frame = acquireFrame(this.url.href);
    window.addEventListener("message", this.onMessage);
    if (merged.emulateSession) {
      for (const type of sessionEvents) window.addEventListener(type, this.updateSession, passiveCapture);
    }
    // Goes past `unsent`, which is emptied only after the frame has spoken.
    this.postNow({ type: messageTypes.MOUNT });
  }

  async setItem(key: string, value: unknown, session?: boolean) {
    await this.request({
      type: messageTypes.SET_STORAGE,
      key,
      session: !!session,
      value: JSON.stringify(value),
    });
  }

  /** Rejects when what is stored isn't JSON. */
  async getItem(key: string): Promise<unknown> {
    // A stored null comes back as null, but a response without a value becomes the text
    // "undefined" and rejects.
    return JSON.parse(String(await this.request({ type: messageTypes.GET_STORAGE, key })));
  }

  removeItem(key: string, session?: boolean) {
    // `JSON.stringify(undefined)` is undefined, so the message goes out without a `value` member.
    return this.setItem(key, undefined, session);
  }

  addEventListener(event: string, callback: Listener) {
    // Makes a new array, so a listener that adds another doesn't disturb the loop that is calling
    // them.
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), callback]);
  }

  /** Without a callback, removes all listeners of the event. */
  removeEventListener(event: string, callback?: Listener) {
    this.listeners.set(
      event,
      this.listeners.get(event)?.filter((other) => callback && other !== callback) ?? [],
    );
  }

  dispatchEvent(event: string, data?: unknown, skipsSelf?: boolean) {
    const key = randomString(idLength);
    // Marked before sending, so that this client ignores its own event when the frame passes it
    // on. Other clients still hear it.
    if (skipsSelf) this.seenEventKeys.add(key);
    this.post({ type: messageTypes.EVENT, event, data, key });
  }

  destroy() {
    // A second call must not release the shared frame again.
    if (this.isDestroyed) return;
    this.isDestroyed = true;
    releaseFrame(this.url.href, this.frame);
    for (const type of sessionEvents) window.removeEventListener(type, this.updateSession, passiveCapture);
    // From here on no response is heard, so requests have to be awaited before.
    window.removeEventListener("message", this.onMessage);
  }

  /**
   * An arrow function in a field keeps `this` and stays the same function, which removing the
   * listener requires.
   */
  private readonly updateSession = () => this.post({ type: messageTypes.UPDATE_SESSION, url: pageUrl() });

  private readonly onMessage = ({ source, origin, data }: MessageEvent) => {
    // The window gets messages from other senders too; both the window and the origin have to
    // match.
    if (source !== this.frame.contentWindow || origin !== this.url.origin) return;
    const message = asRecord(parseJson(data));
    if (!message.__xdomain_message) return;
    // Any marked message shows that the frame is listening. The held messages go out in their
    // order, before later ones can be posted directly.
    for (const waiting of this.unsent ?? []) this.postNow(waiting);
    this.unsent = undefined;

    const { type, id, key } = message;
    if (type === messageTypes.GET_STORAGE_RESPONSE || type === messageTypes.SET_STORAGE_RESPONSE) {
      // A response to another client's request finds no waiter here and is ignored.
      this.waiters.get(id)?.(message.value);
      this.waiters.delete(id);
    } else if (type === messageTypes.ON_EVENT && !this.seenEventKeys.has(key)) {
      this.seenEventKeys.add(key);
      for (const listener of this.listeners.get(message.event) ?? [])
        guarded(listener, undefined, message.data);
    }
  };

  private request(message: UnknownRecord) {
    idSuffix ??= randomString(idLength);
    const id = `${requestCount++}${idSuffix}`;
    return new Promise((resolve) => {
      this.waiters.set(id, resolve);
      this.post({ ...message, id });
    });
  }

  private post(message: UnknownRecord) {
    if (this.unsent) this.unsent.push(message);
    else this.postNow(message);
  }

  private postNow(message: UnknownRecord) {
    attempt(() =>
      this.frame.contentWindow?.postMessage(
        JSON.stringify({ ...message, __xdomain_message: true }),
        this.url.origin,
      ),
    );
  }
}
