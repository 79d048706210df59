#include "game/backend/cookie.h"

#include <algorithm>
#include <optional>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "game/backend/database_util.h"
#include "game/foundation/letter_case.h"

namespace game {
namespace {

constexpr std::string_view kPermanentToken = "PERMANENT_TOKEN";
constexpr std::string_view kRefreshToken = "REFRESH_TOKEN";
constexpr std::string_view kLoginMethod = "LOGIN_METHOD";
constexpr std::string_view kZarAccessToken = "ZAR_ACCESS_TOKEN";
constexpr std::string_view kZarRefreshToken = "ZAR_REFRESH_TOKEN";
constexpr std::string_view kZarIdToken = "ZAR_ID_TOKEN";
constexpr std::string_view kPlayerName = "PLAYERNAME";
constexpr std::string_view kTester = "TESTER";
constexpr std::string_view kMethodNames[] = {"NONE", "FACEBOOK", "APPLE", "KELVORA"};

std::filesystem::path File() { return Cookie::localConfigPath / Cookie::FILE_NAME; }
std::filesystem::path PreviousFile() { return Cookie::localConfigPath / "cookie.previous"; }

LoginMethod MethodOf(std::string_view name) {
  auto at = std::ranges::find(kMethodNames, name);
  return at == std::end(kMethodNames) ? LoginMethod::None
                                      : static_cast<LoginMethod>(at - std::begin(kMethodNames));
}

void ReadLine(std::string_view line, Cookie& cookie) {
  size_t comma = line.find(',');
  if (comma == line.npos) return;
  std::string_view key = line.substr(0, comma);
  std::string value(line.substr(comma + 1));
  if (key == kPermanentToken) cookie.permanentToken = value;
  if (key == kRefreshToken) cookie.refreshToken = value;
  if (key == kLoginMethod) cookie.zarLoginMethod = MethodOf(value);
  if (key == kZarAccessToken) cookie.zarAccessToken = value;
  if (key == kZarRefreshToken) cookie.zarRefreshToken = value;
  if (key == kZarIdToken) cookie.zarIdToken = value;
  if (key == kPlayerName) cookie.playerName = value;
  if (key == kTester) cookie.isTester = ToLowerCase(value) == "true";
}

std::optional<std::string> ReadPlain(const std::filesystem::path& file) {
  std::optional<std::string> content = engine::ReadFile(file);
  std::optional<std::string> text = content ? DatabaseUtil::Decrypt(*content) : std::nullopt;
  // What a wrong key or a damaged file gives doesn't begin like a cookie.
  if (text && !text->starts_with(kPermanentToken)) text.reset();
  return text;
}

}  // namespace

Cookie Cookie::Load() {
  Cookie cookie;
  std::error_code ignored;
  if (!std::filesystem::exists(File(), ignored)) return cookie;
  std::optional<std::string> text = ReadPlain(File());
  if (!text) {
    engine::Log::Warning("Cookie", "the login file is damaged, using the one before");
    text = ReadPlain(PreviousFile());
  }
  std::string_view rest = text ? std::string_view(*text) : std::string_view();
  while (!rest.empty()) {
    size_t end = std::min(rest.find('\n'), rest.size());
    ReadLine(rest.substr(0, end), cookie);
    rest.remove_prefix(std::min(end + 1, rest.size()));
  }
  return cookie;
}

void Cookie::Save() const {
  std::string text;
  auto add = [&](std::string_view key, std::string value) {
    std::erase(value, '\n');  // it would begin a line of its own
    text += (text.empty() ? "" : "\n") + std::string(key) + "," + value;
  };
  add(kPermanentToken, permanentToken);
  add(kRefreshToken, refreshToken);
  add(kLoginMethod, std::string(kMethodNames[static_cast<int>(zarLoginMethod)]));
  if (HasZARLogin()) {
    add(kZarAccessToken, zarAccessToken);
    add(kZarRefreshToken, zarRefreshToken);
    add(kZarIdToken, zarIdToken);
  }
  if (!playerName.empty()) add(kPlayerName, playerName);
  if (isTester) add(kTester, "True");

  std::error_code ignored;
  std::filesystem::create_directories(localConfigPath, ignored);
  if (ReadPlain(File())) engine::WriteFileSafely(PreviousFile(), *engine::ReadFile(File()), true);
  std::optional<std::string> ciphered = DatabaseUtil::Encrypt(text);
  if (!ciphered || !engine::WriteFileSafely(File(), *ciphered, true))
    engine::Log::Error("Cookie", "can't write the login file; the next start begins with a new player");
}

void Cookie::Clear() {
  std::error_code ignored;
  std::filesystem::remove(File(), ignored);
  std::filesystem::remove(PreviousFile(), ignored);
  permanentToken.clear();
  refreshToken.clear();
  zarAccessToken.clear();
  zarRefreshToken.clear();
  zarIdToken.clear();
  zarLoginMethod = LoginMethod::None;
}

}  // namespace game
