#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/player/login_method.h"

namespace game {

// The login that survives a restart: the device's tokens at the game server and the brand account's, in one
// ciphered file that only its owner can read.
class Cookie {
 public:
  static constexpr const char* FILE_NAME = "cookie";
  static constexpr std::string_view KEY_PERMANENT_TOKEN = "PERMANENT_TOKEN";
  static constexpr std::string_view KEY_REFRESH_TOKEN = "REFRESH_TOKEN";
  static constexpr std::string_view KEY_LOGIN_METHOD = "LOGIN_METHOD";
  static constexpr std::string_view KEY_ZAR_ACCESS_TOKEN = "ZAR_ACCESS_TOKEN";
  static constexpr std::string_view KEY_ZAR_REFRESH_TOKEN = "ZAR_REFRESH_TOKEN";
  static constexpr std::string_view KEY_ZAR_ID_TOKEN = "ZAR_ID_TOKEN";
  static constexpr std::string_view KEY_PLAYERNAME = "PLAYERNAME";
  static constexpr std::string_view KEY_TESTER = "TESTER";
  static constexpr std::string_view LOGIN_METHOD_NONE = "NONE";
  static constexpr std::string_view LOGIN_METHOD_FACEBOOK = "FACEBOOK";
  static constexpr std::string_view LOGIN_METHOD_APPLE = "APPLE";
  static constexpr std::string_view LOGIN_METHOD_KELVORA = "KELVORA";

  static inline std::filesystem::path localConfigPath;  // the file's folder

  std::string permanentToken;  // from the registration
  std::string refreshToken;    // empty: the device was never set up
  LoginMethod zarLoginMethod = LoginMethod::None;
  std::string zarAccessToken, zarRefreshToken, zarIdToken;
  std::string playerName;  // for the server, when its record has none
  bool isTester = false;

  bool Empty() const { return refreshToken.empty(); }
  bool HasZARLogin() const { return zarLoginMethod != LoginMethod::None; }

  // Empty when there is no file; its spare copy when the file is damaged.
  static Cookie Load();
  void Save() const;
  // Forgets who is signed in. The device keeps its permanent token, behind which a guest may wait; name and
  // tester mark stay in memory.
  void Clear();

  // A login that the server refuses is kept in a file of its own: it opens the player again when the server's
  // data come back. False when that can't be written.
  bool SetAside() const;
  static std::vector<Cookie> LoadSetAside();
  void TakeBack() const;  // one that was set aside becomes the login
};

}  // namespace game
