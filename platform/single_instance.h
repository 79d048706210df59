#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// One game for each data folder, as on a phone: two would write over each other's login, cache and players.
// The first holds a lock until it ends in any way; a later start hands it its link and goes.
class SingleInstance {
 public:
  enum class Outcome { First, HandedOver };

  // `link` may be empty. Throws when the folder can't be used, or when its game takes no link within
  // `seconds`.
  SingleInstance(const std::filesystem::path& folder, std::string_view link, float seconds = 20);
  ~SingleInstance();
  SingleInstance(const SingleInstance&) = delete;

  Outcome outcome() const { return outcome_; }
  // The link of the next later start, empty when it had none. Never waits.
  std::optional<std::string> Receive();
  // The game is about to end: a later start waits for the folder instead.
  void StopReceiving();

 private:
  void Claim(std::string_view link, float seconds);
  void Close();

  Outcome outcome_ = Outcome::First;
  int folder_ = -1;  // the lock is on it
  int socket_ = -1;
};

}  // namespace platform
