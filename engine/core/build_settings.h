#pragma once

#include <string>
#include <string_view>

namespace engine {

// What is fixed for a build but doesn't belong into the code: version, addresses, keys and passwords. Read
// once from content/settings.json. The game and its server share the file.
class BuildSettings {
 public:
  static const std::string& Get(std::string_view name);  // "" and an error in the log when it isn't there
};

}  // namespace engine
