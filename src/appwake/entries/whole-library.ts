// For pages that load the library from the CDN, where nothing is put together for their star id.
import "./evoke-ui";
import "./auto-fail-popup";
import "./evoke-login";
import "./core";
