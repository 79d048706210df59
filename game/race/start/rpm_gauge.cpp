/*
 * Shows the revs during the start and how they lie to three coloured zones. SetValues must come
 * first: it lays out the arcs, whose fill amounts UpdateGauge then takes as the borders of the
 * zones, and sizes the lists by which OnFrame fades the numbers. UpdateGauge moves needle,
 * read-out and fills and leaves the revs for OnFrame. StartMinigameEnded puts the verdict in place
 * of the hints.
 */
#include "game/race/start/rpm_gauge.h"

#include <cstdio>
#include <stdexcept>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/audio/ui_sounds.h"

namespace game {

COMPONENT(RpmGauge);
COMPONENT(DigitalLcd);

void DigitalLcd::SetValue(const std::string& value) {
  // The gauge formats four characters, such as "03.5", so its read-out needs exactly four texts.
  if (value.size() != elements.size())
    throw std::out_of_range("value: " + value + " length mismatch. " + std::to_string(elements.size()) +
                            " expected, got " + std::to_string(value.size()));
  for (size_t i = 0; i < elements.size(); ++i) elements[i]->text = value.substr(i, 1);
  if (!elements.empty()) elements[0]->color = value[0] == '0' ? fadedColor : Color{1, 1, 1, 1};
}

// The scale doesn't begin at an empty arc: with the default fields 0 revs give 0.08, 6250 give
// 0.08 + 0.5 * 0.58 = 0.37 and 12500 give 0.66. Nothing is clamped here.
float RpmGauge::NormalizedRevVisuals(float revs) const {
  return minFillAmount + revs / maxRevsAmount * (maxFillAmount - minFillAmount);
}

void RpmGauge::SetValues(float redLineRevs, float greenLineRevs, float whiteLineRevs, float) {
  redLineBG->fillAmount = NormalizedRevVisuals(redLineRevs);
  greenLineBG->fillAmount = NormalizedRevVisuals(greenLineRevs);
  whiteLineBG->fillAmount = NormalizedRevVisuals(whiteLineRevs);
  for (size_t i = 0; i < numbers.size(); ++i) {
    float revs = static_cast<float>(i) * 1000;
    // With lines at 6000, 8000 and 10000 the numbers up to 6000 are white, 7000 and 8000 green,
    // 9000 and 10000 red.
    numbers[i]->color = revs <= whiteLineRevs   ? Color{1, 1, 1, 1}
                        : revs <= greenLineRevs ? numberGreen
                        : revs <= redLineRevs   ? numberRed
                                                : Color{0, 0, 0, 0};
    // OnFrame overwrites the alpha of the numbers, so the clear colour alone wouldn't keep those
    // beyond the red line hidden.
    numbers[i]->object().SetActive(revs <= redLineRevs);
  }
  auto place = [this](Object& marker, const Image& zone) {
    marker.SetLocalRotation(Quat::Euler(0, 0, std::min(zone.fillAmount, maxFillAmount) * -360));
  };
  // Neighbouring zones share a border: green starts where white ends, and red where green ends.
  place(*greenLineStartMarker, *whiteLineBG);
  place(*greenLineEndMarker, *greenLineBG);
  place(*redLineStartMarker, *greenLineBG);
  place(*redLineEndMarker, *redLineBG);
  // The fades start anew at the dim level, one entry for each number.
  alphas_.assign(numbers.size(), 0.4f);
  alphaVelocities_.assign(numbers.size(), 0);
  content->SetActive(true);
}

void RpmGauge::UpdateGauge(float currentRevs, MinigameResult result) {
  revs_ = currentRevs;
  needleTransform->SetLocalRotation(Quat::Euler(0, 0, currentRevs / maxRevsAmount * needleMaxRotation));
  char digits[8];
  // The cap keeps the text at four characters: 99.96 would be rounded to "100.0", and the read-out
  // would throw.
  std::snprintf(digits, sizeof digits, "%04.1f", std::min(currentRevs / 1000, 99.9f));
  lcd->SetValue(digits);

  float fill = NormalizedRevVisuals(currentRevs);
  // Each fill stops at the end of its own zone, so the longer arcs show beyond the shorter ones.
  redLineFill->fillAmount = std::min(fill, redLineBG->fillAmount);
  greenLineFill->fillAmount = std::min(fill, greenLineBG->fillAmount);
  whiteLineFill->fillAmount = std::min(fill, whiteLineBG->fillAmount);
  // A border belongs to the zone above it, as it does in the controller's Judge.
  bool green = fill >= whiteLineBG->fillAmount, red = fill >= greenLineBG->fillAmount;
  redLineFill->object().SetActive(red);
  greenLineFill->object().SetActive(green);
  whiteLineFill->color = green ? veryLightWhite : lightWhite;
  if (green) greenLineFill->color = red ? veryLightWhite : lightGreen;
  rpmBG->color = red ? redLineFill->color : green ? greenLineFill->color : lightWhite;

  if (ShowTutorialTexts) UpdateTutorialText(result);
  previousResult_ = result;
}

void RpmGauge::OnFrame() {
  for (size_t i = 0; i < alphas_.size(); ++i) {
    // At 3500 revs the numbers 0 to 3000 head for full brightness and the rest for 0.4. Before
    // SetValues the list is empty and nothing happens.
    float target = static_cast<float>(i) * 1000 < revs_ ? 1 : 0.4f;
    alphas_[i] = SmoothDamp(alphas_[i], target, alphaVelocities_[i], 0.05f, Time::delta);
    numbers[i]->color.a = alphas_[i];
  }
}

void RpmGauge::UpdateTutorialText(MinigameResult result) {
  // An unchanged result needs no work, but None always passes, so that OnStarted and
  // StartMinigameEnded can hide the hints whatever came before.
  if (result == previousResult_ && result != MinigameResult::None) return;
  tutorialRevMore->SetActive(result == MinigameResult::BelowGreenArea);
  tutorialRevLess->SetActive(result == MinigameResult::AboveGreenArea);
  tutorialRevKeepSteady->SetActive(result == MinigameResult::GreenArea);
}

// With the result None no verdict appears at all.
void RpmGauge::StartMinigameEnded(MinigameResult result) {
  rpmBG->object().SetActive(false);
  okStartTextObject->SetActive(result == MinigameResult::BelowGreenArea);
  badStartTextObject->SetActive(result == MinigameResult::AboveGreenArea);
  perfectTextObject->SetActive(result == MinigameResult::GreenArea);
  UpdateTutorialText(MinigameResult::None);
}

// The sounds hang on events of the animation, so they keep in step with it at whatever speed it
// plays.
void RpmGauge::OnAnimationEvent(std::string_view name, std::string_view) {
  if (name == "Count") UISounds::Play(AudioEnum::RaceCountdown);
  if (name == "Go") UISounds::Play(AudioEnum::RaceCountdownGo);
}

}  // namespace game
