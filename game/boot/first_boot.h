#pragma once

#include <functional>

#include "engine/core/routine.h"

namespace game {

// Makes sure that the big files which come beside the app are there, and fetches them otherwise. Outlives
// scenes.
class OBBHandler : public engine::Component {
 public:
  FIELDS(OBBHandler)
  static inline bool Ready = false;
  static void Initialize(std::function<void()> onComplete);

  void OnCreated() override;

 private:
  void CheckObb();
  engine::Routine task_WaitObb();
  static void Complete();

  static inline Ref<OBBHandler> instance_;
  static inline std::function<void()> cb_OnComplete_;
};

// The first scene: goes on to "BootStrap" as soon as the game's files are there.
class FirstBoot : public engine::Component {
 public:
  FIELDS(FirstBoot)
  void OnStarted() override;
};

}  // namespace game
