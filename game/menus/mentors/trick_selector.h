#pragma once

#include <string>
#include <vector>

#include "engine/core/only.h"
#include "engine/core/routine.h"

namespace game {

class TrickToggle;

// Which trick the rider does in races: one of those that his mentors have taught him, or none, and then each
// race draws one. All views of the choice go through here and so show the same. The server hears of it when
// the profile closes.
class TrickSelector : public Only<TrickSelector> {
 public:
  FIELDS(TrickSelector)

  // The game has loaded, and the toggles show the player's choice. Until then all calls do nothing.
  static bool IsReady() { return instance_ && instance_->initialized_; }
  static void SetTrick(const std::string& id);  // the chosen one again, or "": none
  static void SetToggles();
  static void ChangeSelectedTrick();  // tells the server

  static void RegisterTrickToggle(TrickToggle& toggle);
  static void UnregisterToggle(TrickToggle& toggle);

  void OnCreated() override;

 private:
  void SetTrick_Impl(const std::string& id);
  static void SetToggles_Impl();
  static void KeepForServer();
  engine::Routine task_Initialize();

  static inline std::vector<Ref<TrickToggle>> trickToggles_;
  bool initialized_ = false;
};

}  // namespace game
