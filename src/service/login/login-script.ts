import { installLogin } from "./install-login";

installLogin("address");
