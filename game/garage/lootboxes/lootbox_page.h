#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/ui/text.h"
#include "game/data/item_source.h"
#include "game/garage/lootboxes/lootbox_card.h"
#include "game/garage/lootboxes/lootbox_gain_badges.h"
#include "game/garage/lootboxes/lootbox_summary.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/ui/page.h"

namespace game {

struct LootboxVisualDefinition;

// The opening of a box: a tap for each card, one for the summary, one to close. A tap during a movement only
// makes that faster. LootboxController opens it; the player has the goods already.
class LootboxPage : public Page {
 public:
  FIELDS_OF(LootboxPage, Page, lootboxCamera, rewardNameText, lootboxTitle, card, leftText, hint, waiting,
            lootboxAnimator, lootUIAnimator, currencyBadge, mentorBadge, boosterBadge, bikeRankBadge,
            bikeUnlockBadge, clothingUnlockBadge, summary, lootboxRenderers, tintedRenderers, studioLights,
            skipSpeed, summaryClicks)
  ACTIONS_OF(Page, OnClick_Continue)
  Ref<Camera> lootboxCamera;
  Ref<Text> rewardNameText, lootboxTitle;
  Ref<LootboxCard> card;
  Ref<Text> leftText;                             // how many cards are still in the box
  Ref<Object> hint, waiting;                      // that a tap opens it, or nothing does yet
  Ref<Animator> lootboxAnimator, lootUIAnimator;  // the box, and what is written above it
  Ref<LootboxCurrencyGainBadge> currencyBadge;
  Ref<LootboxMentorGainBadge> mentorBadge;
  Ref<LootboxBoosterGainBadge> boosterBadge;
  Ref<LootboxBikeRankTokenGainBadge> bikeRankBadge;
  Ref<LootboxBikeUnlockBadge> bikeUnlockBadge;
  Ref<LootboxClothesUnlockBadge> clothingUnlockBadge;
  Ref<LootboxSummary> summary;
  std::vector<Ref<Object>> lootboxRenderers;   // they wear the texture of the box's kind
  std::vector<Ref<Renderer>> tintedRenderers;  // light in its colour, then in the cards'
  Ref<StudioLights> studioLights;
  float skipSpeed = 3;
  int summaryClicks = 2;  // taps after the last of many cards

  void Init(ItemSource source, std::optional<engine::Routine> claim = {});
  void SetOverrideTitle(std::string localizedTitle) { localizedOverrideTitle = std::move(localizedTitle); }
  const std::optional<LootboxReward>& Rewards() const { return rewards; }
  engine::Camera* LootboxCamera() const { return lootboxCamera.Get(); }
  void EnableStudioLights();
  void DisableStudioLights();

  void OnClick_Continue();
  void OnClick_Close() override;
  void OnBackButtonPressed() override { OnClick_Continue(); }
  // Moments in the card's movement.
  void OnAnimEvent_GainResource();
  void OnAnimEvent_TriggerBadgeSound();
  void OnAnimEvent_ConvertResources();
  void OnAnimEvent_CardShines();  // all light takes its colour
  void OnFrame() override;

 private:
  engine::Routine task_Init(std::optional<engine::Routine> claim);
  engine::Routine task_FillSummary(std::vector<LootboxCardData> all);
  engine::Routine task_OpenBox();
  engine::Routine task_Skip(Ref<Animator> animator);
  const LootboxVisualDefinition* ShowLook();
  void SetInitialized(bool known);
  void ParseRewards();
  void ShowCard();
  void NextCard();
  void AfterLastCard();
  bool SkipTransition();  // false when nothing moves
  void Fire(bool lastItem);
  void HideBadges();
  void Shine(engine::Color color);
  std::array<ILootboxResourceBadge*, 6> Badges() const;
  ILootboxResourceBadge* BadgeFor(LootboxCardData::Type type) const;

  std::optional<LootboxReward> rewards;
  std::vector<LootboxCardData> cards;  // not shown yet
  std::optional<LootboxCardData> currentCardData;
  engine::Color boxLight_, light_, lightToCome_;  // of `tintedRenderers`
  int summaryClickCounter = 0;
  bool skipping = false, initialized = false, bufferedClick = false;
  std::string localizedOverrideTitle;  // for one opening
  ItemSource analyticsSource = ItemSource::Undefined;
  engine::Routine init_, summary_, opening_;
};

// Beside an animator of that page: passes on the events in its clips.
class LootboxAnimationEvents : public engine::Component, public engine::AnimationListener {
 public:
  FIELDS(LootboxAnimationEvents)
  void OnAnimationEvent(std::string_view name, std::string_view value) override;
};

}  // namespace game
