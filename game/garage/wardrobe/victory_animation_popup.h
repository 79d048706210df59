#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/riders/cosmetics.h"
#include "game/garage/wardrobe/avatar_animation_player.h"
#include "game/ui/page.h"
#include "game/widgets/controls/toggle_widget.h"

namespace game {

class VictoryAnimationPopup;

// On: the player has chosen how he celebrates. Off: each race has another of his animations.
class VictoryAnimationToggle : public ToggleWidget {
 public:
  static constexpr std::string_view RANDOM_ICON_ID = "VICTORY_ANIMATION_RANDOM_ICON";
  FIELDS_OF(VictoryAnimationToggle, ToggleWidget, animationIcon, selectAnimator)
  Ref<Image> animationIcon;
  Ref<Animator> selectAnimator;  // "Select" lets the icon jump

  void Initialize(VictoryAnimationPopup& popup);
  void SetRandomIcon();
  void SetIcon(std::string_view id, bool animate);
};

// The player steps through his victory animations and picks one. The server learns of it when he closes the
// page.
class VictoryAnimationPopup : public Page {
 public:
  FIELDS_OF(VictoryAnimationPopup, Page, stage, titleLabel, counterLabel, selectButton, deselectButton,
            toggle)
  ACTIONS_OF(Page, OnClick_Previous, OnClick_Next, OnClick_Select, OnClick_DeSelect, OnClick_ReplayAnimation)
  Ref<AvatarAnimationPlayer> stage;
  Ref<Text> titleLabel, counterLabel;
  Ref<Object> selectButton, deselectButton;
  Ref<VictoryAnimationToggle> toggle;

  bool IgnoreScreenGrabOptimization() const override { return true; }
  void SetContent();  // before Show
  void OnClick_Arrow(int step);
  void OnClick_Previous() { OnClick_Arrow(-1); }
  void OnClick_Next() { OnClick_Arrow(1); }
  void OnClick_Select();
  void OnClick_DeSelect();
  void OnClick_ReplayAnimation();
  void OnClick_Close() override;
  void SetAnimationFromToggle(bool isRandom);

 private:
  void Choose(const std::string& id);
  void ShowChoice(const std::string& id);  // "": a random one each time
  void ShowChosen(bool fixed);
  void Populate();

  std::vector<const VictoryAnimationData*> victoryAnimations_;
  int currentIndex_ = 0;
  const VictoryAnimationData* currentAnimation_ = nullptr;
  bool isRandom_ = true;
};

}  // namespace game
