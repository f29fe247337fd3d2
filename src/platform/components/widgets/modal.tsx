import { type ComponentChildren, createPortal, h, useLayoutEffect, useRef } from "..";

export interface ModalProps {
  visible: boolean;
  /** Its name for screen readers. */
  label: string;
  /** Goes on the mask, which holds the dialog as `.vyxa-modal-dialog`. */
  className?: string;
  /** Default: true. */
  closesOnMask?: boolean;
  /** Default: true. */
  closesOnEscape?: boolean;
  /** The visitor has pressed Escape, or clicked the mask. */
  onHide(): void;
  children?: ComponentChildren;
}

const controls = "a[href], button, input, select, textarea, video[controls]";

/** A dialog over a mask that covers the window. It holds the focus while it is visible, and then gives it back. */
export function Modal({
  visible,
  label,
  className = "",
  closesOnMask = true,
  closesOnEscape = true,
  onHide,
  children,
}: ModalProps) {
  const dialog = useRef<HTMLDivElement>(null);
  const isPressedOnMask = useRef(true);

  useLayoutEffect(() => {
    if (!visible) return;
    const opener = document.activeElement;
    dialog.current?.focus();
    return () => {
      if (opener instanceof HTMLElement) opener.focus();
    };
  }, [visible]);

  // Stops at both ends catch the Tab key; a key handler couldn't tell where it is among a video's own controls.
  const focusStop = (leadsTo: "first" | "last") => {
    const passOn = () => {
      const all = Array.from(dialog.current?.querySelectorAll<HTMLElement>(controls) ?? []);
      all[leadsTo === "first" ? 0 : all.length - 1]?.focus();
    };
    return h("span", { tabIndex: 0, onFocus: passOn });
  };

  const mask = h(
    "div",
    {
      className: `vyxa-modal ${className}${visible ? " is-open" : ""}`,
      onMouseDown(event: Event) {
        // A text selection that is dragged out of the dialog ends in a click on the mask too.
        isPressedOnMask.current = event.target === event.currentTarget;
        // The focus would go to the page behind, and the keys with it.
        if (isPressedOnMask.current) event.preventDefault();
      },
      onClick(event: MouseEvent) {
        // The second click of a double tap was meant for what has opened the dialog.
        const isOnMask = isPressedOnMask.current && event.target === event.currentTarget && event.detail < 2;
        if (closesOnMask && isOnMask) onHide();
      },
      onKeyDown({ key, isComposing }: KeyboardEvent) {
        if (closesOnEscape && key === "Escape" && !isComposing) onHide();
      },
    },
    focusStop("last"),
    <div
      ref={dialog}
      className="vyxa-modal-dialog"
      role="dialog"
      aria-modal="true"
      aria-label={label}
      tabIndex={-1}
    >
      {children}
    </div>,
    focusStop("first"),
  );
  // Older iOS clips what is fixed inside a scrolling list.
  return createPortal(mask, document.body);
}
