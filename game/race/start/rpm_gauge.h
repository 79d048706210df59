#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/object.h"
#include "engine/core/only.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/bikes/physics_mapper.h"

namespace game {

// A read-out with one text for each character.
class DigitalLcd : public Component {
 public:
  FIELDS(DigitalLcd, elements, fadedColor)
  std::vector<Ref<Text>> elements;
  Color fadedColor{1, 1, 1, 0.2f};  // of a leading zero

  void SetValue(const std::string& value);  // throws std::out_of_range when the length is wrong
};

// The rev counter of the start: an arc whose zones are white, green and red, and a needle.
class RpmGauge : public Only<RpmGauge>, public AnimationListener {
 public:
  using MinigameResult = StartMinigameSettings::MinigameResult;

  FIELDS(RpmGauge, content, perfectTextObject, okStartTextObject, badStartTextObject, tutorialRevMore,
         tutorialRevLess, tutorialRevKeepSteady, rpmBG, redLineBG, greenLineBG, whiteLineBG, redLineFill,
         greenLineFill, whiteLineFill, greenLineStartMarker, greenLineEndMarker, redLineStartMarker,
         redLineEndMarker, needleTransform, needleMaxRotation, maxFillAmount, minFillAmount, maxRevsAmount,
         lightWhite, veryLightWhite, lightGreen, numberGreen, numberRed, lcd, numbers)
  Ref<Object> content;
  Ref<Object> perfectTextObject, okStartTextObject, badStartTextObject;
  Ref<Object> tutorialRevMore, tutorialRevLess, tutorialRevKeepSteady;
  Ref<Image> rpmBG;
  Ref<Image> redLineBG, greenLineBG, whiteLineBG;        // the zones
  Ref<Image> redLineFill, greenLineFill, whiteLineFill;  // as far as the revs go
  Ref<Object> greenLineStartMarker, greenLineEndMarker, redLineStartMarker, redLineEndMarker;
  Ref<Object> needleTransform;
  float needleMaxRotation = -210;                      // degrees, at the full scale
  float maxFillAmount = 0.66f, minFillAmount = 0.08f;  // of the arcs, at the full scale and at 0
  float maxRevsAmount = 12500;
  Color lightWhite{1, 1, 1, 0.2f}, veryLightWhite{1, 1, 1, 0.1f}, lightGreen{0, 1, 0.21f, 0.55f};
  Color numberGreen{0, 1, 0, 1}, numberRed{1, 0, 0, 1};
  Ref<DigitalLcd> lcd;
  std::vector<Ref<Text>> numbers;  // 0, 1000, 2000...
  bool ShowTutorialTexts = false;

  static RpmGauge* Instance() { return instance_.Get(); }

  void SetValues(float redLineRevs, float greenLineRevs, float whiteLineRevs, float redLineCrossingAmount);
  void UpdateGauge(float currentRevs, MinigameResult result);  // each physics step
  void StartMinigameEnded(MinigameResult result);
  float NormalizedRevVisuals(float revs) const;  // how full an arc is

  void OnStarted() override { UpdateTutorialText(MinigameResult::None); }
  void OnFrame() override;
  void OnAnimationEvent(std::string_view name, std::string_view value) override;

 private:
  void UpdateTutorialText(MinigameResult result);

  float revs_ = 0;
  std::vector<float> alphas_, alphaVelocities_;
  MinigameResult previousResult_ = MinigameResult::None;
};

}  // namespace game
