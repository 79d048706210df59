#pragma once

#include <chrono>
#include <filesystem>
#include <string>
#include <vector>

namespace game {

struct LocalServerOptions {
  bool developer = false;
  std::string listen;  // an address of this machine for friends; empty: a free loopback port
};

// The game server as a child process. It ends with this object, and also when the game dies in any other way.
class LocalServer {
 public:
  using Options = LocalServerOptions;
  enum class State { Starting, Listening, Failed };
  static constexpr float kPatience = 30;  // seconds; it usually needs a twentieth of one

  // Returns at once.
  LocalServer(const std::filesystem::path& program, const std::filesystem::path& data,
              const std::filesystem::path& content, Options options = {});
  ~LocalServer();
  LocalServer(const LocalServer&) = delete;
  LocalServer& operator=(const LocalServer&) = delete;

  // How the last start has gone; waits for that at most `seconds`.
  State Poll(float seconds = 0);
  const std::string& Failure() const { return failure_; }  // the cause, in the server's or the system's words
  // "http://127.0.0.1:PORT", where it listened last; empty when it never has. Waits like Poll.
  std::string Address(float seconds = kPatience);

  // Starts it again when it has died, at the same address, or when it has failed to start. Returns at once.
  void Revive();
  static LocalServer* Instance() { return instance_; }

  static std::filesystem::path ProgramBesideGame();

 private:
  void Start(const std::string& port);  // "": any
  void ReadOutput();
  void Fail(std::string cause);
  int Stop(float seconds);  // how the process ended

  static inline LocalServer* instance_ = nullptr;
  std::vector<std::string> command_;
  Options options_;
  State state_ = State::Starting;
  std::chrono::steady_clock::time_point started_;
  int process_ = -1;
  int output_ = -1;
  std::string said_, port_, failure_;
};

}  // namespace game
