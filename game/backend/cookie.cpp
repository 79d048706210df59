/*
 * Keeps the device's login as enciphered lines of key and value, in a main file and a spare copy.
 * Load falls back on the spare when the main file is damaged; Save, TakeBack and Clear write both
 * through WriteWithSpare. Refused logins lie beside them in files named by a hash, where
 * LoadSetAside finds them. The folder is the static localConfigPath, which has to be set before
 * any of this runs.
 */
#include "game/backend/cookie.h"

#include <algorithm>
#include <optional>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "engine/text/unicode.h"
#include "game/backend/database_util.h"
#include "game/data/text.h"

namespace game {
namespace {

// Indexed by the number of the LoginMethod, both in Write and in MethodOf, so the order must match
// the enum: FACEBOOK at index 1 is read back as the method numbered 1. A new method needs its name
// here, or Write reads past the end.
constexpr std::string_view kMethodNames[] = {Cookie::LOGIN_METHOD_NONE, Cookie::LOGIN_METHOD_FACEBOOK,
                                             Cookie::LOGIN_METHOD_APPLE, Cookie::LOGIN_METHOD_KELVORA};

// Built anew at each call, because localConfigPath is set while the game runs.
std::filesystem::path File() { return Cookie::localConfigPath / Cookie::FILE_NAME; }
std::filesystem::path SpareFile() { return Cookie::localConfigPath / "cookie.spare"; }

constexpr std::string_view kAside = "cookie.refused-";
// The name follows from the refresh token: setting the same login aside twice overwrites one file,
// and TakeBack finds the file to remove. The token itself doesn't show in the name.
std::filesystem::path AsideFile(const Cookie& cookie) {
  return Cookie::localConfigPath /
         (std::string(kAside) + engine::Sha256Hex(cookie.refreshToken).substr(0, 8));
}

// An unknown name counts as no brand login.
LoginMethod MethodOf(std::string_view name) {
  auto at = std::ranges::find(kMethodNames, name);
  return at == std::end(kMethodNames) ? LoginMethod::None
                                      : static_cast<LoginMethod>(at - std::begin(kMethodNames));
}

// Only the first comma divides, so a value may hold more of them: "PLAYERNAME,a,b" gives "a,b".
// Lines without a comma and unknown keys are skipped.
void ReadLine(std::string_view line, Cookie& cookie) {
  size_t comma = line.find(',');
  if (comma == line.npos) return;
  std::string_view key = line.substr(0, comma);
  std::string value(line.substr(comma + 1));
  if (key == Cookie::KEY_PERMANENT_TOKEN) cookie.permanentToken = value;
  if (key == Cookie::KEY_REFRESH_TOKEN) cookie.refreshToken = value;
  if (key == Cookie::KEY_LOGIN_METHOD) cookie.zarLoginMethod = MethodOf(value);
  if (key == Cookie::KEY_ZAR_ACCESS_TOKEN) cookie.zarAccessToken = value;
  if (key == Cookie::KEY_ZAR_REFRESH_TOKEN) cookie.zarRefreshToken = value;
  if (key == Cookie::KEY_ZAR_ID_TOKEN) cookie.zarIdToken = value;
  if (key == Cookie::KEY_PLAYERNAME) cookie.playerName = value;
  if (key == Cookie::KEY_TESTER) cookie.isTester = ToLowerCase(value) == "true";
}

// None when the file is damaged: a wrong byte deciphers to sixteen random ones, and a cut takes the last
// lines, so the tokens must be plain letters and the line behind them must be there.
std::optional<Cookie> Read(const std::filesystem::path& file) {
  std::optional<std::string> content = engine::ReadFile(file);
  std::optional<std::string> text = content ? DatabaseUtil::Decrypt(*content) : std::nullopt;
  // Relies on Write putting the login method in every file, right behind the two tokens. The line
  // break in front makes sure that the key begins a line.
  size_t tokensEnd =
      text ? text->find("\n" + std::string(Cookie::KEY_LOGIN_METHOD) + ",") : std::string::npos;
  if (tokensEnd == std::string::npos) return std::nullopt;
  auto plain = [](char c) { return c == '\n' || (c >= ' ' && c <= '~'); };
  // Only the part up to the login method is checked, since a player's name further down may hold
  // other characters.
  if (!std::ranges::all_of(text->substr(0, tokensEnd), plain)) return std::nullopt;

  Cookie cookie;
  for (const std::string& line : Split(*text, '\n')) ReadLine(line, cookie);
  return cookie;
}

bool Write(const Cookie& cookie, const std::filesystem::path& file) {
  std::string text;
  auto add = [&](std::string_view key, std::string value) {
    std::erase(value, '\n');  // it would begin a line of its own
    text += (text.empty() ? "" : "\n") + std::string(key) + "," + value;
  };
  add(Cookie::KEY_PERMANENT_TOKEN, cookie.permanentToken);
  add(Cookie::KEY_REFRESH_TOKEN, cookie.refreshToken);
  // Written even for NONE, as Read takes a file without this line for a damaged one.
  add(Cookie::KEY_LOGIN_METHOD, std::string(kMethodNames[static_cast<int>(cookie.zarLoginMethod)]));
  if (cookie.HasZARLogin()) {
    add(Cookie::KEY_ZAR_ACCESS_TOKEN, cookie.zarAccessToken);
    add(Cookie::KEY_ZAR_REFRESH_TOKEN, cookie.zarRefreshToken);
    add(Cookie::KEY_ZAR_ID_TOKEN, cookie.zarIdToken);
  }
  if (!cookie.playerName.empty()) add(Cookie::KEY_PLAYERNAME, cookie.playerName);
  if (cookie.isTester) add(Cookie::KEY_TESTER, "True");

  // The error can be ignored: if the folder is missing, writing the file fails and the caller gets
  // false.
  std::error_code ignored;
  std::filesystem::create_directories(file.parent_path(), ignored);
  std::optional<std::string> ciphered = DatabaseUtil::Encrypt(text);
  return ciphered && engine::WriteFileSafely(file, *ciphered, true);
}

// Most devices write it once in their life, and it is their only way to the player: so there are two.
bool WriteWithSpare(const Cookie& cookie) {
  // The spare is touched only once the main file is written, so a failure in between leaves one
  // whole copy. A failed spare doesn't count as a failure.
  bool written = Write(cookie, File());
  if (written) Write(cookie, SpareFile());
  return written;
}

}  // namespace

Cookie Cookie::Load() {
  std::error_code ignored;
  if (!std::filesystem::exists(File(), ignored)) return {};
  if (std::optional<Cookie> cookie = Read(File())) return *cookie;
  engine::Log::Warning("Cookie", "the login file is damaged, using its spare copy");
  std::optional<Cookie> spare = Read(SpareFile());
  // Repairs the main file for the next start. If both copies are damaged, the result is an empty
  // cookie and the device registers as new.
  if (spare) spare->Save();
  return spare.value_or(Cookie());
}

void Cookie::Save() const {
  if (!WriteWithSpare(*this))
    engine::Log::Error("Cookie", "can't write the login file; the next start begins with a new player");
}

bool Cookie::SetAside() const {
  if (Write(*this, AsideFile(*this))) return true;
  engine::Log::Error("Cookie", "can't set the refused login aside, so it stays the login");
  return false;
}

std::vector<Cookie> Cookie::LoadSetAside() {
  std::vector<Cookie> cookies;
  std::error_code ignored;
  // If the folder can't be opened, the iterator is at its end at once and the list stays empty.
  // Damaged files are left out.
  for (const auto& entry : std::filesystem::directory_iterator(localConfigPath, ignored)) {
    if (!entry.path().filename().string().starts_with(kAside)) continue;
    if (std::optional<Cookie> cookie = Read(entry.path())) cookies.push_back(*cookie);
  }
  return cookies;
}

void Cookie::TakeBack() const {
  std::error_code ignored;
  // Removed only after the login is written, or a full disk could cost the only copy.
  if (WriteWithSpare(*this)) std::filesystem::remove(AsideFile(*this), ignored);
}

void Cookie::Clear() {
  Cookie left{.permanentToken = permanentToken};
  // The new file has an empty refresh token, so it loads as an empty cookie. When nothing is worth
  // keeping or the write fails, both files must go, or the old login would be back at the next
  // start.
  if (permanentToken.empty() || !WriteWithSpare(left)) {
    std::error_code ignored;
    std::filesystem::remove(File(), ignored);
    std::filesystem::remove(SpareFile(), ignored);
    if (!permanentToken.empty()) left.Save();  // on a full disk there is room again
  }
  // Set after the writing, so they stay out of the file until the next Save.
  left.playerName = playerName;
  left.isTester = isTester;
  *this = left;
}

}  // namespace game
