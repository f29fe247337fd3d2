// Tradelyn, the business site: its hosts, its app, and its accounts with outside services.
import { imageGatewayHost, imageHost } from "./images";

export const b2bDomain = "tradelyn.com";
export const b2bMobileHost = "m.tradelyn.com";
/** Holds the marketing pages. */
export const b2bSaleHost = "sale.tradelyn.com";
export const preReleaseActivityHost = "pre-pages.lumeria.com";
/** Serves the CDN's hosts below "/@<code>/", and the storage frame. */
export const b2bStaticHost = "static.tradelyn.com";
export const b2bGatewayHost = "api.tradelyn.com";
export const oldB2bGatewayHost = "gateway.tradelyn.com";
export const oneTapSignInHost = "oauth.tradelyn.com";
export const b2bLoginHost = "login.tradelyn.com";
/** The first label of the host that counts clicks on advertisements. */
export const adClickProxyLabel = "p4pclickproxy";
export const drainageLocationAppKey = "k3v9q7m2x5c8b1n4z6t0r8w2e5y7u1d3";

// Images and videos
export const imageHostsByCode = {
  sc01: "sc01.orvqcdn.com",
  sc02: "sc02.orvqcdn.com",
  sc03: "sc03.orvqcdn.com",
  sc04: "sc04.orvqcdn.com",
  img: imageHost,
  gw: imageGatewayHost,
  ossgw: "ossgw.orvqcdn.com",
};
export const marketplaceVideoHost = "video.vendaro.com";
export const b2bVideoHost = "video.tradelyn.com";
export const b2bVideoAccount = "242826731";

// The app
export const b2bAppScheme = "divizeviv://";
/** Its URLs open the app where it is installed. */
export const appLinkHost = "app.tradelyn.com";
export const androidPackage = "com.orvanta.intl.android.apps.tridento";
/** The web app, wrapped as a Trusted Web Activity. */
export const twaPackage = "com.orvanta.intl.android.apps.twa";
export const b2bAppIcon = `//${imageHost}/tradelyn/app-icon-199-198.png`;
export const b2bAppLogo = `//${imageHost}/tradelyn/app-logo-360-96.png`;

// Its stores
export const playStoreHost = "play.google.com";
export const appStoreHost = "apps.apple.com";
export const appStoreId = "6401927358";
export const appStoreProviderToken = "731846";
export const appGalleryHost = "appgallery.huawei.com";
export const appGalleryCode = "5d1f7c30a9e24b68b3c7e0f4a1d92c56";
export const appGallerySignature = "8b2e61d04f7a93c5e1b6d8027a4c9f35d6e0b1a7c38f5294e7d1a60b9c4f2e83";

// Outside services
export const abTestSdkUrl = `//${b2bStaticHost}/@g/code/npm/@orvq/splittra-universal/3.4.0/index.js`;
export const adPixelHost = "www.facebook.com";
export const adPixelId = "7204518369025147";
export const facebookKitHost = "connect.facebook.net";
export const facebookAppId = "5092183706251490";
export const googleIdentityHost = "accounts.google.com";
export const googleClientId = "608253197740-w4kxn2pqz7rbt9mf3hd5gjcy0elsv8ua.apps.googleusercontent.com";
export const pushVendorDomain = "googleapis.com";
/** The push vendor's SDK lies in this release's folder of the footer, whichever release runs. */
export const pushSdkFolder = `//${b2bStaticHost}/@g/msite/global-footer/0.0.67/`;
export const pushProject = {
  apiKey: "tradelyn-web-push-api-key-0000000000000",
  authDomain: "tradelyn-push.firebaseapp.com",
  databaseURL: "https://tradelyn-push.firebaseio.com",
  projectId: "tradelyn-push",
  storageBucket: "tradelyn-push.appspot.com",
  messagingSenderId: "608253197740",
  appId: "1:608253197740:web:4c7e1b90d2a35f68",
};
export const pushPublicKey =
  "BOa4Tn7Qx2Lr9Vd5Kc1Mw8Hs3Ye6Zu0Pj-Gf7Ni2Rb5Xt9Cq4Wl1Dk8Sv3Am6Eo0Uy_Jh7Fp2Bz5Ig9Ln4Tr1Qe";
