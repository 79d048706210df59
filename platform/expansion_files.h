#pragma once

#include <string>

namespace platform {

// Big files that a phone's store delivers beside the app. Here they are part of the content folder, so there
// is nothing to fetch.
struct ExpansionFiles {
  static bool NeedsThem() { return false; }
  static std::string Folder() { return ""; }
  static std::string MainFile() { return ""; }  // "" while it is absent
  static void Fetch() {}
};

}  // namespace platform
