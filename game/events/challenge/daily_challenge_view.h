#pragma once

#include <functional>

#include "engine/animation/animator.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/events/challenge/challenge_view_header_bar.h"
#include "game/events/challenge/daily_challenge_tier_item.h"
#include "game/foundation/device/back_key.h"

namespace game {

// Below the tiers: the way into the one that is selected.
class DailyChallengeViewBottomBar : public engine::Component, public engine::ActionTarget {
 public:
  enum class Layout { Undefined, NoTierSelected, TierSelected };
  FIELDS(DailyChallengeViewBottomBar, noTierSelectedLayout, tierSelectedLayout, tierChallengeText, bikeText)
  ACTIONS(OnClick_Enter)
  Ref<Object> noTierSelectedLayout, tierSelectedLayout;
  Ref<Text> tierChallengeText, bikeText;

  std::function<void(int tier)> enterTier;

  void SetLayout(Layout layout, const DailyChallengeTierItem* item = nullptr);
  void OnClick_Enter() {
    if (enterTier && selectedTier_) enterTier(selectedTier_);
  }

 private:
  int selectedTier_ = 0;
};

// The panel on which the player chooses a tier of the day's challenge.
class DailyChallengeView : public engine::Component,
                           public engine::ActionTarget,
                           public IAndroidBackButtonListener {
 public:
  FIELDS(DailyChallengeView, content, scrollRect, tierItemContainer, headerBar, bottomBar, tierItemPrototype,
         tierLayoutAnimator, focusAnchor)
  ACTIONS(OnClick_Close)
  Ref<Object> content, tierItemContainer;
  Ref<ScrollRect> scrollRect;
  Ref<ChallengeViewHeaderBar> headerBar;
  Ref<DailyChallengeViewBottomBar> bottomBar;
  Ref<DailyChallengeTierItem> tierItemPrototype;  // is copied for each tier
  Ref<Animator> tierLayoutAnimator;
  Ref<UiRect> focusAnchor;

  void Initialize(const ChallengeData& challengeData, std::function<void()> onCloseCallback,
                  std::function<void(int tier)> enterTier);
  void Show();  // with the highest tier that he has the bike for in view
  void Hide(bool preventCallback);
  void OnClick_Close() { Hide(false); }
  void SelectTier(DailyChallengeTierItem& tierItem);
  // In window pixels.
  engine::Vec2 FocusPoint() const { return focusAnchor ? focusAnchor->OnScreen().Center() : engine::Vec2(); }

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { Hide(false); }
  void OnCreated() override;

 private:
  std::vector<Ref<DailyChallengeTierItem>> tierItems_;
  std::function<void()> onCloseCallback_;
};

}  // namespace game
