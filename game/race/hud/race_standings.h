#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

class Bike;

// The top of the screen during a race: the player's place, the time, the speed, and a line from start to goal
// with a dot for each rider.
class RaceStandings : public Component {
 public:
  FIELDS(RaceStandings, group, place, riders, time, speed, ridden, playerDot, ghostDots)
  Ref<CanvasGroup> group;
  Ref<Text> place, riders, time, speed;
  Ref<Image> ridden;
  Ref<UiRect> playerDot;
  std::vector<Ref<UiRect>> ghostDots;

  // Wheel to wheel, the order stays as it was: `lead` is the rival's, in metres.
  static bool IsAhead(float lead, bool wasAhead);

  void OnLateFrame() override;

 private:
  void ShowRiders(const Bike& bike, float goal);
  void ShowPlace(int newPlace, int count);
  void ShowNumbers(const Bike& bike);

  float start_ = 0;  // along the track
  std::vector<bool> ahead_;
  int place_ = 0;
  float pop_ = 0;  // 1..0 after a change of place
  int tenths_ = -1;
};

}  // namespace game
