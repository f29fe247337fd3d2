// The cross-border mall's recruitment site, and the quality alliance.
import { imageHost } from "./images.ts";

export const recruitmentHost = "merchant.lumeriaglobal.com";
export const pagePlatformPreHost = "pre-pages.lumeriaglobal.com";
export const recruitmentPagesPath = "/wow/z/import/hippalon-no-head";
/** A host that holds the prefix is a developer's machine. The two modules are made on different networks. */
export const developerNetworks = { navigation: "30.27", home: "30.8" };

/** The recruitment site's pages on the page platform. */
export const pageUrlCodeMap = {
  zh: {
    INDEX: "/aT7kQm2XwRb9ZcHn4LsE",
    PLATFORM: "/Hd3PzY8nKfW5rBtJ6cXa",
    STRAIGHT: "/mS4GxN7eQy2DkVb8RwTz",
    BRAND: "/Zp6CjE3tMa9FhXs5NdKy",
    ABROAD: "/rB8WnA5yGk3TeQz7JmPc",
    STANDARD: "",
    HOT: "",
    POLICY: "/Ke2YsD6bXh4NpRf9AtGw",
    POLICY_LIST: "/tN5MwH8cZr7BxEa3QkSj",
    POLICY_DETAIL: "/CtFEedypnEahcaDJHjpN",
    CROSS: "/Gx9RaT4mPd6SyKn2WbFh",
    GROW: "/wE7JfZ2sCn8HtMy4DrXp",
  },
  en: {
    INDEX: "/Qy5BhK9dTs3XmWe7PaNr",
    PLATFORM: "/cR2NtF6wJz8GpAk4YhMb",
    STRAIGHT: "/Xa8DmS3rHe5KcZt9BnWf",
    BRAND: "/jP4TyG7kRb2EwNd6SxCm",
    ABROAD: "/Fz3KeW9hAp7MrYc5TjDs",
    STANDARD: "",
    HOT: "",
    POLICY: "/nH6XcB4zEt8QaJw2GyRk",
    POLICY_LIST: "/Ds9AjM5pYf3WhTx7KeZb",
    POLICY_DETAIL: "/NyKjJyXQYAscKTNH7Fwk",
    CROSS: "/yM7SrC2aNx6ZbPh8FtEd",
    GROW: "/Wk4EpJ8fDy5RsGm3XcAt",
  },
};

export const hotline = { domestic: "400-000-1688", international: "+86 400 000 1688" };
/** Its pre-release host is the same name after "pre-". */
export const sellerServiceHost = "seller.lumeriaglobal.com";
export const caseImageHosts = {
  console: "ops-console.orvqgroup.com",
  portal: "portal-img.lumeriaglobal.com",
};
export const consultHost = "assistant.lumeriaglobal.com";
export const globalMallRulesHost = "rule.lumeriaglobal.com";
export const merchantVideoHost = "video.orvqcdn.com";
/** The search-advertising conversion that a submitted intention counts as. */
export const conversionCode = "AW-000000000/merchant-intention";

export const serviceMarketHost = "services.vendaro.com";
export const alliancePagePath = "/wow/service-market/act/quality-alliance";
export const allianceMailbox = "quality-alliance@service.lumeriaglobal.com";
/** The service market's categories, by the path of their entry in the alliance's navigation. */
export const serviceCategories = {
  service1: "50101",
  service2: "50102",
  service3: "50103",
  service4: "50104",
};
export const allianceRulesCategory = "316";
export const allianceSpm = "a1z13.quality";

/** Where the fixed images of the two sites lie. */
export const recruitmentImages = `//${imageHost}/recruitment`;
export const allianceImages = `//${imageHost}/alliance`;
