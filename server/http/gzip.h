#pragma once

#include <string>
#include <string_view>

namespace server {

// With the fastest level of compression, because players wait for the answer.
std::string Gzip(std::string_view bytes);

}  // namespace server
