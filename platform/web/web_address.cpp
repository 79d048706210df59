/*
 * Reads the scheme of an address and turns links, as pages write them, into full addresses without
 * a general URL parser.
 */
#include "platform/web/web_address.h"

#include <cctype>

namespace platform {

std::string WebAddress::Scheme(std::string_view address) {
  std::string scheme;
  for (unsigned char letter : address) {
    if (letter == ':') return scheme;
    if (!std::isalnum(letter) && letter != '+' && letter != '-' && letter != '.') break;
    scheme += static_cast<char>(std::tolower(letter));
  }
  return "";
}

// "../" is left for the HTTP client to fold.
std::string WebAddress::Resolve(std::string_view base, std::string_view link) {
  if (!Scheme(link).empty()) return std::string(link);
  link = link.substr(0, link.find('#'));
  if (link.empty()) return std::string(base);
  if (link.starts_with("//")) return Scheme(base) + ":" + std::string(link);
  std::string page(WithoutQuery(base));
  if (link.starts_with('?')) return page + std::string(link);
  // The search starts behind the scheme's own slashes, so it finds the one that ends the host.
  // From the page /a/b?x=1 the link c leads to /a/c, /c to /c, and ?y=2 to /a/b?y=2.
  size_t path = page.find('/', Scheme(page).size() + std::string_view("://").size());
  if (link.starts_with('/')) return page.substr(0, path) + std::string(link);
  return (path == page.npos ? page : page.substr(0, page.rfind('/'))) + "/" + std::string(link);
}

}  // namespace platform
