/*
 * Declares the block for one mentor level and the small label for what it gives. A block holds
 * copies of its data and a state, which SetStateFromLevel changes whenever the mentor's level
 * does.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/data_constants.h"
#include "game/data/riders/mentors.h"

namespace game {

// What a level gives: "Top speed +40".
class BoostAmountBlock : public engine::Component {
 public:
  FIELDS(BoostAmountBlock, titleLabel, amountLabel)
  Ref<Text> titleLabel, amountLabel;
};

// A level on a mentor's page: reached, the next one with its price, or locked.
class BoostLevelBlock : public engine::Component, public engine::ActionTarget {
 public:
  enum class LevelBlockState { Unlocked, LevelUp, Locked };
  FIELDS(BoostLevelBlock, levelNumberText, descriptionText, icon, upgradeButton, upgradeCostText, background,
         levelBackground, lockImage, animator, amountBlock, amountParent, levelUpBG, priceCanvasGroup,
         waitLevelUpTime)
  ACTIONS(OnClick_LevelUp)
  Ref<Text> levelNumberText, descriptionText;
  Ref<Image> icon;
  Ref<Object> upgradeButton;
  Ref<Text> upgradeCostText;
  Ref<Image> background, levelBackground, lockImage;
  Ref<Animator> animator;  // trigger "LevelUp"
  Ref<BoostAmountBlock> amountBlock;
  Ref<Object> amountParent;
  Ref<Image> levelUpBG;
  Ref<CanvasGroup> priceCanvasGroup;
  // How long the LevelUp state waits before its background takes the highlight colour.
  float waitLevelUpTime = 0.3f;  // seconds

  // `index` counts from 1. `levelUpCallback` raises the level, after the player has paid.
  void Init(int index, const MentorData::MentorLevel& level, int currentLevel,
            std::function<void()> levelUpCallback, const std::string& mentorId);
  // Needs Init first, since it compares the index stored there with the mentor's level.
  void SetStateFromLevel(int currentLevel);
  // True for the level that can be bought next, not for the last one reached.
  bool IsCurrentLevel() const { return state_ == LevelBlockState::LevelUp; }
  void OnClick_LevelUp();

 private:
  void ShowAmount();
  void ShowIcon();
  void SetState(LevelBlockState state);
  void Reset();
  void SetLevelUp();
  void SetLocked();
  void SetUnlocked();
  void Tint(std::string_view colorId);
  // The label, its colour and the check on a click all use this, so the price shown is the price
  // checked.
  int Price() const { return level_.levelUpCost.Get(KEY_CURRENCY_SOFT, 0); }
  void UnlockFirstTrick();
  engine::Routine task_waitForLevelUp();

  LevelBlockState state_ = LevelBlockState::Locked;
  MentorData::MentorLevel level_;
  int index_ = 0;
  // Called without a check for empty after a successful purchase, so Init must be given a
  // callable.
  std::function<void()> levelUpCallback_;
  std::string mentorId_;
  // Kept so that Reset can stop a highlight that is still pending.
  engine::Routine waiting_;
};

}  // namespace game
