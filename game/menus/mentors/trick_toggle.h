#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/data/shipped/visual_definitions.h"

namespace game {

// Chooses a mentor's trick for the coming races; on the row of the mentor, once he has taught it.
class TrickToggle : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TrickToggle, toggle, trickIcons, activeGlow, activeIcon, mentorSelector)
  ACTIONS(OnClick_Toggle)
  Ref<Toggle> toggle;
  std::vector<Ref<Image>> trickIcons;
  Ref<Object> activeGlow, activeIcon, mentorSelector;  // shown while the trick is chosen

  const std::string& TrickId() const { return trickId_; }
  void SetOnWithoutNotify(bool on);

  virtual void Setup(const std::string& mentorId, int level);
  virtual void SetObjectsActive(bool active);
  virtual void OnClick_Toggle();
  void OnDestroyed() override;

 protected:
  void SetTrickOf(const std::string& mentorId);  // and takes part in the choice
  const TrickDefinition* Trick() const;

 private:
  std::string trickId_;
  bool isRegistered_ = false;
};

// The same on the mentor's own page, which also says when he will teach it.
class MentorInfoTrickToggle : public TrickToggle {
 public:
  FIELDS_OF(MentorInfoTrickToggle, TrickToggle, trickIcon, trickIconBackground, trickLockObject, trickText,
            trickUnlockText, trickActivateAnimator, trickBlockBG, trickBlockDefaultColor,
            trickBlockActiveColor, imageDeselected)
  Ref<Image> trickIcon, trickIconBackground;
  Ref<Object> trickLockObject;
  Ref<Text> trickText, trickUnlockText;
  Ref<Animator> trickActivateAnimator;  // trigger "Activate"
  Ref<Graphic> trickBlockBG;
  engine::Color trickBlockDefaultColor{1, 1, 1, 1}, trickBlockActiveColor{1, 1, 1, 1};
  Ref<Object> imageDeselected;  // shown while the trick is chosen: a touch takes it back

  void Setup(const std::string& mentorId, int level) override;
  void SetObjectsActive(bool active) override;
  void OnClick_Toggle() override;

 private:
  void SetLockedState(int level, const std::string& mentorId);
  void SetLocked(int trickUnlockLevel);
  void SetUnlocked();
};

}  // namespace game
