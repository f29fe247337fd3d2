/**
 * The module's id is built from the package's name, so both change together.
 */
export const downloadPackage = "mui/mosaiko-app-download";
export const downloadModule = `${downloadPackage}/index`;
