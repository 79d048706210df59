#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/ui/image.h"

namespace game {

// Streaks of wind that fly outwards along the edges of the screen when the bike is really fast.
class SpeedLines : public Component {
 public:
  FIELDS(SpeedLines, prototype, count, fromSpeed, fullSpeed)
  std::string prototype = "race/speed-line";
  int count = 14;
  float fromSpeed = 80, fullSpeed = 120;  // km/h

  void OnStarted() override;
  void OnFrame() override;

 private:
  struct Line {
    Ref<Image> image;
    float way = 0;  // 0..1 outwards; each whole number begins in a new direction
  };
  void Move(Line& line);

  std::vector<Line> lines_;
  float strength_ = 0;
};

}  // namespace game
