// Page data lists modules by these names; the renderer adds the entry.

export const allianceModule = "@orvq/pmod-mosaiko-wb-byqm-vndqfww";

export const recruitmentModules = {
  navigation: "@orvq/orvqmod-mosaiko-hk-update-h5-public-nav",
  desktopNavigation: "@orvq/orvqmod-mosaiko-hk-zhaoshang-update-pc-nav-all",
  home: "@orvq/orvqmod-mosaiko-hk-zhaoshang-update-cn-main",
  intentionForm: "@orvq/orvqmod-mosaiko-hk-lumeria-submit-intention-form",
  footer: "@orvq/orvqmod-mosaiko-hk-zhaoshang-update-footer",
};
