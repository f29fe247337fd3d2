export { fitGatewayUrl as getFitUrl } from "..";
