/*
 * Fills in the build's identity from a small text resource, one value a line, and turns a
 * platform's name into its enum value. SetInfo sets placeholders first and replaces them together,
 * once three lines have been read.
 */
#include "game/foundation/build_info.h"

#include "engine/core/build_settings.h"
#include "engine/core/resources.h"
#include "engine/text/unicode.h"

namespace game {

void BuildInfo::SetInfo() {
  gitCommitHash = "No Commit Hash";
  gitCommitCount = buildNumber = "-1";
  std::string text = engine::Resources::ReadText("generated/buildInfo").value_or("");
  std::string lines[3];
  size_t begin = 0;
  for (std::string& line : lines) {
    // `begin` passes the end once the last line is used up: "a\nb" has size 3 and leaves `begin`
    // at 4, so the third round returns and all placeholders stay. With "a\nb\n" it is 4 of 4, and
    // the third line is merely empty.
    if (begin > text.size()) return;
    size_t end = std::min(text.find('\n', begin), text.size());
    line = text.substr(begin, end - begin);
    if (line.ends_with('\r')) line.pop_back();
    begin = end + 1;
  }
  gitCommitHash = lines[0];
  gitCommitCount = lines[1];
  buildNumber = lines[2];
}

const std::string& BuildInfo::Version() { return engine::BuildSettings::Get("version"); }

PlatformHelper::PlatformEnum PlatformHelper::ParsePlatform(std::string_view text) {
  constexpr std::pair<std::string_view, PlatformEnum> kNames[] = {{"editor", PlatformEnum::Editor},
                                                                  {"ios", PlatformEnum::iOS},
                                                                  {"android", PlatformEnum::Android},
                                                                  {"fbcloud", PlatformEnum::FBCloud}};
  std::string lower = ToLowerCase(text);
  for (const auto& [name, platform] : kNames)
    if (name == lower) return platform;
  return PlatformEnum::Undefined;
}

}  // namespace game
