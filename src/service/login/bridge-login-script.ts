import { installLogin } from "./install-login";

installLogin("bridge");
