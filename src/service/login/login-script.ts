import { installLogin } from "./install-login";

installLogin("url");
