import "./widgets.css";

export { Modal, type ModalProps } from "./modal";
export { showToast } from "./toast";
export { Video, type VideoProps } from "./video";
