/** The `type` of the messages between a page and the storage frame. They travel as JSON. */
export const messageTypes = {
  MOUNT: 0,
  READY: 1,
  EVENT: 2,
  ON_EVENT: 3,
  UPDATE_SESSION: 4,
  SET_STORAGE: 5,
  GET_STORAGE: 6,
  SET_STORAGE_RESPONSE: 7,
  GET_STORAGE_RESPONSE: 8,
};

export interface StorageOptions {
  /** Has the frame keep session values for as long as the visitor stays on pages that embed it. */
  emulateSession?: boolean;
  /** Both in milliseconds, for the frame. */
  pageTransitionTimeout?: number;
  /** In milliseconds. */
  sessionTimeout?: number;
}

export const defaultOptions = {
  emulateSession: true,
  pageTransitionTimeout: 2000,
  sessionTimeout: 86_400_000,
};

export const pageUrl = () => location.href.split("#")[0];
