#pragma once

#include "game/live/pvp_game_mode.h"

namespace game {

// A race of two players at the same time, from the search for an opponent to the way back. It lives as long
// as the game, and begins from the developer's page.
class PvpManager : public Component {
 public:
  FIELDS(PvpManager)

  static PvpManager* Instance() { return instance_.Get(); }

  void Play();
  void Quit();    // the player leaves the race
  void Cancel();  // or the search

  void OnCreated() override;
  void OnAppFocus(bool focus) override;
  void OnDestroyed() override;

 private:
  void Reset();
  Routine task_FindOpponent();
  Routine task_AgreeOnScene();
  void StartRace(const std::string& scene);
  void HandleCall(const platform::RoomCall& call);
  void HandleDisconnected();

  static inline Ref<PvpManager> instance_;
  PvpGameMode gameMode_{*this};
  bool searching_ = false;
  std::string scene_;  // that both race on; empty before they have agreed
};

}  // namespace game
