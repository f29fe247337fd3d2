// Where the marketplace's top bar and its phone toolbar lead, and what they talk to.

/** Hosts below the marketplace's domain, or below its test domain on a page there. */
export const subdomains = {
  login: "login",
  register: "reg",
  account: "i",
  member: "member1",
  membership: "vip",
  trade: "trade",
  seller: "mai",
  selling: "sell",
  serviceMarket: "fuwu",
  stroll: "wandro",
  rules: "rules",
} as const;

export const footprintHost = "lu.vendaro.com";
export const timelineHost = "timeline.vendaro.com";
export const influencerHost = "daren.vendaro.com";
export const storiesHost = "stories.vendaro.com";
export const favoritesHost = "favorite.vendaro.com";
export const categoryListHost = "list.vendaro.com";
export const sellerTrainingHost = "academy.vendaro.com";
export const customerServiceHost = "service.vendaro.com";
export const premiumHost = "prestiv.vendaro.com";
export const searchHost = "s.vendaro.com";
export const accessibilityHost = "wai.vendaro.com";

export const avatarHost = "avatar.vendaro.com";
export const suggestionHost = "suggest.vendaro.com";
export const contentHost = "content.vendaro.com";
export const preReleaseContentHost = "pre-content.vendaro.com";
export const counterHosts = {
  secure: "count.vndqcdn.com",
  plain: "count.vendaro.com",
  test: "count.vendaro-test.com",
};

/** The collector wants these beside their log keys. */
export const barLogChecksums = { "/vndqvip.5.6": "H46926338", "/ipadapp.141226.1": "H46747615" };

/** In the host name of a pre-release page. */
export const preReleaseLabel = "wapa";
export const phoneHosts = {
  main: "main.m.vendaro.com",
  webApp: "h5.m.vendaro.com",
  newHome: "m.vendaro.com",
};
export const preReleasePhoneHosts: typeof phoneHosts = {
  main: "main.wapa.vendaro.com",
  webApp: "h5.wapa.vendaro.com",
  newHome: "wapa.vendaro.com",
};
