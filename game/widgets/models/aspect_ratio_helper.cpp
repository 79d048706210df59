/*
 * Fits objects to the window's shape: one helper enlarges its object when the window is wider than
 * 9:16, the other makes room when it is longer.
 */
#include "game/widgets/models/aspect_ratio_helper.h"

#include <algorithm>
#include <cmath>

#include "engine/input/screen.h"

namespace game {

COMPONENT(AspectRatioHelper);
COMPONENT(GarageAspectRatioHelper);

namespace {

// Of the window, as a multiple of 9:16.
float Wideness() { return Screen::Size().x / Screen::Size().y / 0.5625f; }

}  // namespace

// At 3:4 and a multiplier of 1 the present scale grows by a third.
void AspectRatioHelper::OnStarted() {
  object().SetLocalScale(object().LocalScale() * std::pow(std::max(Wideness(), 1.0f), aspectScaleMultiplier));
}

void GarageAspectRatioHelper::OnCreated() {
  // At 9:18 and a multiplier of 1 this is 1.125: the orbit rises by 0.125, and a height of 500
  // becomes 562.5.
  float longer =
      std::pow(std::max(1 / Wideness(), 1.0f), aspectScaleMultiplier);  // no canvas is shorter than 9:16
  if (orbitTransform)
    orbitTransform->SetLocalPosition(orbitTransform->LocalPosition() + Vec3{0, longer - 1, 0});
  if (topLayoutElement) topLayoutElement->preferredHeight = longer * defaultHeight;
}

}  // namespace game
