/** The page's URL without its query, hash and session id. */
export const barePageUrl = () => location.href.replace(/([?#]|;jsessionid=).*/, "");
