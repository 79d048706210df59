#pragma once

#include "engine/ui/layout.h"

namespace game {

// Enlarges its object on screens wider than 9:16. On longer ones the camera itself keeps its width.
class AspectRatioHelper : public engine::Component {
 public:
  FIELDS(AspectRatioHelper, aspectScaleMultiplier)
  float aspectScaleMultiplier = 1;
  void OnStarted() override;
};

// Gives the garage's model the room that a screen longer than 9:16 has to spare.
class GarageAspectRatioHelper : public engine::Component {
 public:
  FIELDS(GarageAspectRatioHelper, orbitTransform, topLayoutElement, aspectScaleMultiplier, defaultHeight)
  Ref<Object> orbitTransform;
  Ref<LayoutElement> topLayoutElement;
  float aspectScaleMultiplier = 1;
  float defaultHeight = 500;
  void OnCreated() override;
};

}  // namespace game
