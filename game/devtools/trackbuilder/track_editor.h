#pragma once

#include "game/devtools/trackbuilder/land/track_terrain.h"

namespace game {

// The object that a track is authored on.
class TrackEditor : public Component {
 public:
  FIELDS(TrackEditor)
  static constexpr const char* GAMEOBJECT_LEVEL_TAG = "TrackGeometry";

  // A short straight track with its land, and the object that holds the triggers.
  void Reset();
  // The topmost object of the generated level in the scene.
  static Object* FindTrackRootObject();
};

}  // namespace game
