#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

bool IsGzip(std::string_view bytes);                      // begins with gzip's two marks
std::string Gzip(std::string_view bytes, int level = 6);  // 1 is the fastest, 9 the smallest
// None when the bytes are damaged or cut, or would grow beyond `limit`.
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit = 64 << 20);

}  // namespace engine
