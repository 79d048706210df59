#pragma once

#include <string>
#include <string_view>

namespace game {

// Which build this is, from the text resource "generated/buildInfo" that the build writes.
class BuildInfo {
 public:
  static inline std::string buildNumber = "-1";
  static inline std::string gitCommitHash = "No Commit Hash";
  static inline std::string gitCommitCount = "-1";

  static void SetInfo();
  static const std::string& Version();  // of the application, "8.0.0"
};

struct PlatformHelper {
  enum class PlatformEnum { Undefined, Editor, iOS, Android, FBCloud };
  static constexpr PlatformEnum CurrentPlatform = PlatformEnum::Android;
  static PlatformEnum ParsePlatform(std::string_view text);  // nothing calls it
  static std::string_view Name() { return "Linux"; }         // what the game really runs on, for the server
};

}  // namespace game
