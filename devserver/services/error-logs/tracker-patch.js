// A patch for the error tracker. Pages check this file against `trackerPatchIntegrity`: change both together.
window.__trackerPatch().PATCH_VERSION = "1.0.0";
