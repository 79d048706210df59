#pragma once

#include <functional>
#include <string>

#include "engine/core/temporary_folder.h"
#include "tests/journeys/kit/player.h"
#include "tests/journeys/kit/server.h"

namespace journeys {

// Somebody's device, with the game on it. Each Play is one run of the game in a process of its own, from its
// start until the player leaves, so that the next one knows nothing but the files and the server.
class Phone {
 public:
  enum class Owner {
    New,       // the first Play begins with the very first start, and the tutorial
    Beginner,  // has allowed everything and skipped the tutorial: one bike, and the money he began with
    Seasoned,  // has money, all bikes and clothes, and some reputation
  };
  struct Options {
    int width = 480, height = 854;
    std::string language = "en";
    bool window = false;      // for pictures
    bool promotions = false;  // he reads them; otherwise they are put away before he begins
    bool developer = false;   // the game was started with --developer
    std::string server;       // what lies between it and the game, by address
    int tutorialStep = 0;     // where a beginner stands in the tutorial, instead of having skipped it
  };
  using Doing = std::function<void(Player&)>;

  // A game that runs beside the test.
  class Running {
   public:
    explicit Running(int process) : process_(process) {}
    ~Running();
    Running(const Running&) = delete;
    bool Runs() const;
    void Wait();  // throws when the game has failed

   private:
    int process_;
  };

  Phone(Server& server, Owner owner) : Phone(server, owner, Options()) {}
  Phone(Server& server, Owner owner, Options options);

  // Starts the game, waits until the loading screen is gone or something asks the player, and hands him over.
  // Throws when he does, when the log has an error that he didn't expect, or when the game crashes.
  void Play(const Doing& doing) { PlayBeside(doing).Wait(); }
  [[nodiscard]] Running PlayBeside(const Doing& doing);

  const std::filesystem::path& Folder() const { return folder_.path(); }

  // Tells whether checks have failed without throwing. A test framework's own count stays in the game's
  // process.
  static inline bool (*checksFailed)() = [] { return false; };

 private:
  void RunGame(const Doing& doing);

  Server& server_;
  Options options_;
  engine::TemporaryFolder folder_;
};

}  // namespace journeys
