#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

namespace game {

// What a race or a mission gives of one thing: "SOFT_CURRENCY 310". It is hidden until it has content, and
// can count its amount up.
class RaceRewardItem : public engine::Component {
 public:
  FIELDS(RaceRewardItem, amountText, detailsText, detailsObject, iconImage, typeText, boosterAmountLabel,
         boosterCanvasGroup, boostIcon, pulseAnimationCurve, growCurve, animator)
  Ref<Text> amountText, detailsText, typeText, boosterAmountLabel;
  Ref<Object> detailsObject;
  Ref<Image> iconImage, boostIcon;
  Ref<CanvasGroup> boosterCanvasGroup;
  engine::Curve pulseAnimationCurve, growCurve;
  Ref<Animator> animator;

  // `id` names the mentor or bike that tokens are for.
  void SetContent(const std::string& type, int amount, int boosterAmount = 0, const std::string& id = "",
                  int startAmountOverride = 0);
  void SetTexts(const std::string& type, const std::string& amount, const std::string& details);
  void SetBooster(const std::string& boosterType, int boosterAmount);
  void SetColors(const std::string& colorId);
  void SetImage(const std::string& imageId, const std::string& colorId);
  bool ShowsBooster() const { return boosterCanvasGroup && boosterCanvasGroup->alpha > 0; }

  void Animate() { AnimateBoosters(startAmount_, endAmount_); }
  engine::Routine AnimateBoosters(int startAmount, int endAmount);
  void CountOn(int more);  // something was added later

  void OnCreated() override;

 private:
  void Pulse(float phase);
  void ShowAmount(int amount) { amountText->text = std::to_string(amount); }

  int startAmount_ = 0, endAmount_ = 0;
  bool filled_ = false;
  engine::Color color_;
};

}  // namespace game
