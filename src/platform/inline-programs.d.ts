/** For shells: writes an inline script that calls the file's default export with the given data. */
declare module "*.ts?inline" {
  const write: <Program extends (...data: never[]) => void>(...data: Parameters<Program>) => string;
  export default write;
}
