#pragma once

#include <filesystem>
#include <string>

namespace game {

// The game server as a child process on a free loopback port. It ends with this object, and also when the
// game dies in any other way.
class LocalServer {
 public:
  static constexpr float kPatience = 30;  // seconds; it usually needs a twentieth of one

  // Starts the program that stands beside the game's own; returns at once.
  LocalServer(const std::filesystem::path& program, const std::filesystem::path& data,
              const std::filesystem::path& content);
  ~LocalServer();
  LocalServer(const LocalServer&) = delete;
  LocalServer& operator=(const LocalServer&) = delete;

  // "http://127.0.0.1:PORT"; waits for the server to say its port, at most `seconds`. Empty when it failed.
  std::string Address(float seconds = kPatience);

  // Starts it again, at the same address, when it has died. Costs nothing while it lives.
  void Revive();
  static LocalServer* Instance() { return instance_; }

  static std::filesystem::path ProgramBesideGame();

 private:
  void Start(const std::string& port);
  std::string WaitForPort(float seconds);  // empty when it says none

  static inline LocalServer* instance_ = nullptr;
  std::string program_, data_, content_;
  int process_ = -1;
  int output_ = -1;
  std::string said_;
  std::string address_;
};

}  // namespace game
