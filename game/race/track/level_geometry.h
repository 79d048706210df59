#pragma once

#include <string>

#include "engine/core/object.h"

namespace game {
using namespace engine;

// Puts a level's road and landscape into the scene, from the files that the track builder made for it.
class LevelGeometry : public Component {
 public:
  FIELDS(LevelGeometry, file)
  std::string file;  // resource path without suffix

  void OnCreated() override;
  void AddRoad();
  void AddLandscape();
  static constexpr int kOrder = -50;  // the road lies before anything asks for it
};

}  // namespace game
