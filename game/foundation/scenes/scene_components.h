#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/routine.h"
#include "game/foundation/flags.h"

// Tiny components that act once when they stand in a scene.
namespace game {

// Never reaches the running game.
class DevelopmentObject : public engine::Component {
 public:
  FIELDS(DevelopmentObject)
  void OnCreated() override;
};

class Destroyer : public engine::Component {
 public:
  FIELDS(Destroyer, waitTime)
  float waitTime = 3;  // seconds
  void OnStarted() override;
};

// Shows and hides objects by game flags, as they are when the scene begins.
class FlagObjectToggler : public engine::Component {
 public:
  struct FlagObjects {
    FIELDS(FlagObjects, flag, objectsToActivate, objectsToDeactivate)
    Flags::Flag flag = Flags::Undefined;
    std::vector<Ref<Object>> objectsToActivate, objectsToDeactivate;
  };
  FIELDS(FlagObjectToggler, flagObjects)
  std::vector<FlagObjects> flagObjects;
  void CheckFlags();
  void OnCreated() override { CheckFlags(); }
};

// Found by its tag from anywhere; the first of a tag counts.
class SearchableSceneObject : public engine::Component {
 public:
  FIELDS(SearchableSceneObject, searchTag)
  std::string searchTag;
  static engine::Object* Find(std::string_view tag);
  void OnCreated() override;
  void OnDestroyed() override;
};

}  // namespace game
