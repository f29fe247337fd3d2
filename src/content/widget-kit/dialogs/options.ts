import type { Modal } from "./modal";

export interface ModalOptions {
  /** A click on a "static" backdrop doesn't hide the dialog. */
  backdrop: boolean | "static";
  /** Of the backdrop and the shade. */
  bgcolor: string;
  /** Esc hides the dialog. */
  keyboard: boolean;
  transition: boolean;
  /** "small", "normal", "large", or any width. */
  width?: number | string;
  /** Of the body. */
  height?: number | string;
  /** The URL of the body's markup. */
  remote?: string;
  /** Milliseconds after which a shown dialog hides itself. */
  timeout?: number;
  /** Called by the OK button; false keeps the dialog open. */
  okHide?(this: Modal): unknown;

  // For dialogs that the kit builds. Title and body are markup: escape what comes from outside.
  id?: string | number;
  title?: string;
  body?: string;
  okBtn?: string;
  cancelBtn?: string;
  hasfoot: boolean;
  closeBtn: boolean;
}

export const defaults: ModalOptions = {
  backdrop: true,
  bgcolor: "#000",
  keyboard: true,
  hasfoot: true,
  closeBtn: true,
  transition: true,
};
