/*
 * Shows one mission as a badge: its number, level, state and what it pays. SetPVEContent and
 * SetChallengeContent do the same work for two kinds of missions: they store the state and the
 * parent, let ShowState colour the badge, and then show either a row of rewards or a lootbox. A
 * click goes to the parent given there.
 */
#include "game/widgets/missions/race_info_reward_badge.h"

#include "game/data/data_constants.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/goals/story.h"
#include "game/data/races/level_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/foundation/scenes/optional_parts.h"

namespace game {

COMPONENT(RaceInfoRewardBadge);

namespace {

constexpr Color kGrey{0.8f, 0.8f, 0.8f, 0.8f};

}  // namespace

void RaceInfoRewardBadge::OnClick() {
  if (parent_) parent_->HandleClickedMission(*this);
}

void RaceInfoRewardBadge::SetSelected(bool selected) {
  selected_ = selected;
  Show(selector, selected);
  if (button) button->interactable = !selected;
}

void RaceInfoRewardBadge::SetPVEContent(const PvERaceMission& mission, int missionOrder, int missionIndex,
                                        State state, IRewardBadgeParent& rewardBadgeParent,
                                        const std::string& highlightColor) {
  // ShowState reads this, so it has to be set first.
  state_ = state;
  parent_ = &rewardBadgeParent;
  missionOrder_ = missionOrder;
  // Counts from 1: index 0 shows as #1. A mission that only gives a reward has no number.
  if (missionNumber) missionNumber->text = mission.rewardOnly ? "" : "#" + std::to_string(missionIndex + 1);
  ShowState(UIBank::FindColor(highlightColor));
  if (rewardOnlyText) rewardOnlyText->SetEnabled(mission.rewardOnly);
  Show(levelObject, !mission.rewardOnly);
  if (mission.rewardOnly) {
    // Called even without a lootbox, since it also hides the box and the rewards of the content
    // before.
    ShowLootbox(mission.rewards.lootbox ? mission.rewards.lootbox->VisualDefinition() : nullptr);
  } else {
    ShowLevel(mission.constraints.sceneName);
    ShowRewards(mission.rewards);
    Show(lootboxObject, false);
  }
}

void RaceInfoRewardBadge::SetChallengeContent(const ChallengeMission& mission, const std::string& levelId,
                                              State state, IRewardBadgeParent& rewardBadgeParent) {
  state_ = state;
  parent_ = &rewardBadgeParent;
  missionOrder_ = mission.order;
  if (missionNumber) missionNumber->text = "#" + std::to_string(mission.order + 1);
  ShowState(UIBank::FindColor("HIGHLIGHT_YELLOW"));
  if (rewardOnlyText) rewardOnlyText->SetEnabled(false);
  Show(levelObject, true);
  ShowLevel(levelId);
  // With no plain reward the lootbox takes its place, and ShowLootbox also clears the row of
  // rewards.
  if (!mission.reward)
    return ShowLootbox(DataManager::LootboxVisualDefinitionDatabase().Find(mission.lootboxVisual));
  ShowRewards(*mission.reward);
  Show(lootboxObject, false);
}

void RaceInfoRewardBadge::ShowState(Color color) {
  const bool done = state_ == State::Completed, locked = state_ == State::Locked;
  // A failed or collectable mission is highlighted like the current one.
  current_ = state_ == State::Current || state_ == State::Collectable || state_ == State::Failed;
  if (canvasGroup) canvasGroup->alpha = done ? 0.4f : 1;
  // Undefined changes only the alpha and current_; colours and icons stay as they were.
  if (state_ == State::Undefined) return;
  if (missionNumber) missionNumber->color = current_ ? color : kGrey;
  if (rewardCanvasGroup) rewardCanvasGroup->alpha = done ? 0 : 1;
  if (highlightImage) {
    highlightImage->color = color;
    highlightImage->object().SetActive(current_);
  }
  // Dims completed and locked badges alike; the marks below tell them apart.
  Show(dimmerImage, !current_);
  Show(checkImage, done);
  Show(lockImage, locked);
}

void RaceInfoRewardBadge::ShowLevel(const std::string& levelId) {
  const LevelData* level = LevelData::FindLevel(levelId);
  // An unknown level leaves the name and picture as they were.
  if (!level) return;
  if (trackNameText) trackNameText->text = level->LocalizedNameOnOneLine();
  if (trackImageWidget) trackImageWidget->SetContent(level);
}

void RaceInfoRewardBadge::ShowRewards(const PvERewards& rewards) {
  // Walks along the slots: an amount of 0 uses none, and what finds no slot left is dropped. With
  // three slots, amounts of 100, 0 and 5 fill the first two and the loop at the end hides the
  // third.
  auto item = currencyRewards.begin();
  auto add = [&](const std::string& type, int amount) {
    if (item != currencyRewards.end() && amount > 0) (*item++)->SetContent(type, amount);
  };
  for (const auto& [currency, amount] : rewards.currencies) add(currency, amount);
  // Comes last, so it is the first to be left out when the slots run short.
  add(KEY_CURRENCY_TECH_POINTS, rewards.techPoints);
  for (; item != currencyRewards.end(); ++item) (*item)->object().SetActive(false);
}

void RaceInfoRewardBadge::ShowRewards(const LootboxReward& reward) {
  auto item = currencyRewards.begin();
  auto add = [&](const std::string& type, int amount, const std::string& id = "") {
    if (item != currencyRewards.end() && amount > 0) (*item++)->SetContent(type, amount, 0, id);
  };
  for (const auto& [currency, amount] : reward.currencies) add(currency, amount);
  // Tokens share the slots with the currencies and come after them, so two slots and two
  // currencies above 0 leave no room for a token.
  for (const ConvertableReward& tokens : reward.convertableRewards.mentorTokens)
    add(KEY_SCORE_MENTOR_TOKEN, tokens.defaultReward.amount, tokens.defaultReward.id);
  for (const ConvertableReward& tokens : reward.convertableRewards.bikeRankTokens)
    add(KEY_CURRENCY_BIKE_RANK_TOKEN, tokens.defaultReward.amount, tokens.defaultReward.id);
  for (; item != currencyRewards.end(); ++item) (*item)->object().SetActive(false);
}

void RaceInfoRewardBadge::ShowLootbox(const LootboxVisualDefinition* visual) {
  for (const Ref<RaceRewardItem>& item : currencyRewards) item->object().SetActive(false);
  Show(lootboxObject, visual != nullptr);
  // The box is hidden by now, so its old picture and title can stay.
  if (!visual) return;
  if (lootboxImage) lootboxImage->sprite = visual->sprite;
  if (lootboxTitle) {
    lootboxTitle->text = visual->LocalizedTitle();
    lootboxTitle->color = visual->color;
  }
}

}  // namespace game
