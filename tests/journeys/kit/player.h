#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/json.h"
#include "engine/ui/test_driver.h"
#include "game/data/player/player_data.h"
#include "game/race/autopilot/simulated_rider.h"

namespace journeys {

class Server;

// The person in front of a running game. Game time stands still while a request is open, so nothing here
// depends on how fast the machine is. What he can't do ends in a std::runtime_error that says why.
class Player : public engine::TestDriver {
 public:
  using Habits = game::SimulatedRider::Habits;
  // Something that answers to a tap, and where.
  struct Target {
    std::string path;
    engine::Vec2 pixel;
  };

  Player(engine::Engine& engine, Server& server) : TestDriver(engine), engine_(engine), server_(server) {}

  // Until the game waits for him: no request, no loading screen, no busy overlay, nothing that keeps fingers
  // away.
  void Settle();
  void Wait(float seconds);
  void WaitUntil(const std::function<bool()>& condition, const std::string& what, float seconds = 40);

  static std::vector<Target> Targets();

  void Erase(std::string_view field);  // letter by letter

  // A button of a list that scrolls, wherever it is.
  void ScrollAndPress(std::string_view name);

  // The main page, with nothing over it.
  static bool AtHome();
  // What is in front: the id of a page, the class of a popup, or the scene.
  static std::string Place();
  // By the back key, and where that doesn't help by trying buttons. Leaving the game is no way home, and
  // neither is the reload after an error.
  void GoHome();
  void RefuseErrorPopup() const;  // throws while it is up for another reason than a bad line

  void GoToTheMap();  // from anywhere

  static bool AtTheStart();
  static bool Riding();
  // From the loading of a race to its start, on the bike that is chosen already. He lets everybody finish and
  // declines what is offered.
  void GoToTheStart();
  // From the start, or from where he is, until the finish, a crash or the end of that time. True at the
  // finish.
  bool Ride(const Habits& habits = game::SimulatedRider::kPlain, float seconds = 180);
  // From the main page to the results of one race.
  void Race(const Habits& habits = game::SimulatedRider::kPlain);

  // From the start of a duel: he idles, loses, and takes his mentor's advice to upgrade before the next try.
  void LoseAndUpgrade();

  // Taps through boxes and unlocked things until the page that they came from is in front again.
  void PutAwayRewards();

  // Agrees to everything in the settings, after which rewarded videos are on offer.
  void AllowVideos();

  // The server is away when he presses it, and back when he lets the game load anew.
  void PressWithoutServer(std::string_view button);
  // Puts the phone away while the server's clock runs on.
  void LetPass(int64_t seconds);
  // The same without the phone: the game learns of it with an answer.
  void LetPassOnServer(int64_t seconds) { Post("/api/dev/clock?advance=" + std::to_string(seconds)); }
  // Requests in his name, past the screens: "/api/dev/shop/bikes". They give the answer's body.
  std::string Post(const std::string& target, const std::string& body = "");
  std::string Fetch(const std::string& target);
  template <class Record>
  Record Fetch(const std::string& target) {
    Record record;
    std::string error;
    if (!engine::FromJson(Fetch(target), record, &error)) throw std::runtime_error(target + ": " + error);
    return record;
  }
  // A race that is won past the screens: `mode` may be "PVE_STORY&gameModeParam=DESERT_2".
  void WinWithoutRiding(const std::string& mode, const std::string& scene, const std::string& deeds = "");
  // A command of the server's bot: "add cash 500". The game learns of it when it next loads his record.
  void Bot(const std::string& command);

  static game::PlayerData& Record();
  game::PlayerData RecordOnServer() { return Fetch<game::PlayerData>("/api/game/data"); }
  int FuelLeft();  // throws when the server knows another number
  // Money, bikes and progress that are not the same in the game and on the server, a line each.
  std::string Disagreement();
  // The first reward of that type on the reputation track, with the reputation that it takes. The game learns
  // of it when it next loads his record.
  void Earn(std::string_view reward);
  // Loads the game anew from where he is, as a link or a sign-in does. Gives what he has lost or won by it, a
  // line each: money, and what he has bought and put on.
  std::string Reload();

  Server& server() const { return server_; }
  bool HasLeft() const { return engine_.quitting(); }
  int expectedErrors = 0;    // lines in the log
  bool hasABadLine = false;  // he puts up with the error popup, and lets the game load anew

 private:
  bool LineIsLost() const;
  static std::string Hindrance();  // empty when the game waits for him

  engine::Engine& engine_;
  Server& server_;
};

// His money, as the game has it.
inline int Cash() { return Player::Record().GetCurrency("SOFT_CURRENCY"); }
inline int Gold() { return Player::Record().GetCurrency("HARD_CURRENCY"); }

}  // namespace journeys
