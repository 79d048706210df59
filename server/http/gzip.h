#pragma once

#include <string>
#include <string_view>

namespace server {

// Packs quickly rather than tightly: the next player is waiting.
std::string Gzip(std::string_view bytes);

}  // namespace server
