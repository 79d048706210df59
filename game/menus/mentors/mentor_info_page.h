#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/data/riders/mentors.h"
#include "game/menus/mentors/boost_level_block.h"
#include "game/menus/mentors/trick_toggle.h"
#include "game/ui/page.h"

namespace game {

enum class SocialMedia { Twitter, Facebook, Instagram, Youtube };
ENUM_NAMES(SocialMedia, Twitter, Facebook, Instagram, Youtube)

// "OVERLAY_MENTOR_INFO": what a mentor has taught, what comes next and what it costs. Show it, then Init it.
// Levels count at once in the player's record. The server hears of them when the page closes.
class MentorInfoPage : public Page {
 public:
  struct SocialButton {
    using Type = SocialMedia;
    FIELDS(SocialButton, type, button)
    Type type = Type::Twitter;
    Ref<Button> button;
  };
  FIELDS_OF(MentorInfoPage, Page, nameText, levelHolder, levelText, tokenCountText, tokenMaximum, slider,
            mentorImage, lockImage, lockedText, levelUpAvailableText, boostLevelBlockHolder,
            boostLevelBlockTemplate, background, socialButtons, followText, animator, mentorInfoTrickToggle)
  ACTIONS_OF(Page, OnClick_OpenLink_Facebook, OnClick_Openlink_Instagram, OnClick_Openlink_Twitter,
             OnClick_Openlink_Youtube)
  Ref<Text> nameText;
  Ref<Object> levelHolder;
  Ref<Text> levelText, tokenCountText, tokenMaximum;
  Ref<Slider> slider;  // its parent is the whole row
  Ref<RawImage> mentorImage;
  Ref<Image> lockImage;
  Ref<Text> lockedText, levelUpAvailableText;
  Ref<UiRect> boostLevelBlockHolder;
  Ref<BoostLevelBlock> boostLevelBlockTemplate;
  Ref<UiRect> background;  // all that scrolls
  std::vector<SocialButton> socialButtons;
  Ref<Text> followText;
  Ref<Animator> animator;  // trigger "LevelUp"
  Ref<MentorInfoTrickToggle> mentorInfoTrickToggle;

  void Init(const std::string& id);
  int Level() const;  // 0: the player hasn't met him
  void Hide() override;

  void OnClick_Close() override;
  void OnClick_OpenLink_Facebook();
  void OnClick_Openlink_Instagram();
  void OnClick_Openlink_Twitter();
  void OnClick_Openlink_Youtube();

 private:
  void SetProfile();
  void SetLevelUp();
  void UpdateTokenCounts();
  void CreateBoostLevelBlocks();
  void SetSocialButtons();
  void LevelUp();
  void UpdateLevelBlocks();
  void ScrollToLevelUpPosition();
  void OpenUrl(const std::string& url, const char* media) const;
  engine::Routine task_ScrollWhenLaidOut();

  Ref<ScrollRect> scrollRect_;
  std::vector<Ref<BoostLevelBlock>> boostLevelBlocks_;
  std::string mentorId_;
  MentorData mentorData_;
};

}  // namespace game
