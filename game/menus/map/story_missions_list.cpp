#include "game/menus/map/story_missions_list.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/story_actions.h"
#include "game/menus/map/story_controller.h"
#include "game/services/story_service.h"

namespace game {

COMPONENT(StoryDetailsBottomBarView);
COMPONENT(StoryActCompletedCelebrationPopup);
COMPONENT(StoryMissionsList);

void StoryDetailsBottomBarView::Show(const PvERaceProgress& progress,
                                     const RaceInfoRewardBadge& selectedBadge) {
  object().SetActive(true);
  progress_ = progress;
  currentMission_ = StoryActions::MissionAt(progress, selectedBadge.MissionOrder());
  const bool reward = currentMission_ && currentMission_->rewardOnly;
  if (opponentInfo) opponentInfo->object().SetActive(currentMission_ && !reward);
  if (lootBoxView) lootBoxView->SetActive(reward);
  if (raceButton) raceButton->object().SetActive(currentMission_ != nullptr);
  if (track) track->object().SetActive(currentMission_ && !reward);
  if (!currentMission_) return;
  if (track && !reward) track->SetContent(currentMission_->constraints.sceneName);
  if (opponentInfo && !reward) opponentInfo->SetPvEInfo(&currentMission_->opponent);
  const LootboxVisualDefinition* box = reward && currentMission_->rewards.lootbox
                                           ? currentMission_->rewards.lootbox->VisualDefinition()
                                           : nullptr;
  if (box && lootBoxImage) lootBoxImage->sprite = box->sprite;
  if (box && lootBoxTitle) lootBoxTitle->text = box->LocalizedTitle();
  if (raceButtonCaption)
    raceButtonCaption->text = LocalizationHelper::Find(reward ? "BUTTON_CLAIM" : "BUTTON_RACE");

  const int tier = progress.Act->minBikeTier;
  const PlayerData* player = DataContext::Current().player;
  const bool hasBike = player && player->HasEligibleBikeForMinimumTier(tier);
  if (raceButton) raceButton->interactable = hasBike && selectedBadge.Current();
  if (missionNotAvailableInfo) {
    missionNotAvailableInfo->object().SetActive(!hasBike);
    missionNotAvailableInfo->text =
        LocalizationHelper::Format("TIER_X_BIKE_REQUIRED", {std::to_string(tier)});
  }
}

void StoryDetailsBottomBarView::Hide() {
  object().SetActive(false);
  if (track) track->object().SetActive(false);
  if (lootBoxView) lootBoxView->SetActive(false);
}

void StoryDetailsBottomBarView::OnClick_StartRace() {
  if (!currentMission_) return;
  cachedActIndex_ = progress_.Act->actIndex;
  if (!currentMission_->rewardOnly) return StoryActions::StartRace(*currentMission_, true);
  auto closed = [view = Ref<StoryDetailsBottomBarView>(this)] {
    if (view) view->OnClaimed();
  };
  StoryActions::Claim(*currentMission_, progress_.storylineId, closed);
}

void StoryDetailsBottomBarView::OnClaimed() {
  const PlayerData* player = DataContext::Current().player;
  const std::optional<PvERaceProgress> now = player ? player->GetStorylineProgress() : std::nullopt;
  if (!list_) return;
  if (!now || !now->Act || now->IsWholeStoryComplete()) {
    list_->Hide();
    return StoryController::UpdateStorylineMapBadgeView();
  }
  Hide();
  list_->ShowCelebrationPopup(cachedActIndex_);
  list_->Refresh();
  StoryController::UpdateStorylineMapBadgeView();
}

StoryActCompletedCelebrationPopup::~StoryActCompletedCelebrationPopup() {
  AndroidBackListener::RemoveListener(this);
}

void StoryActCompletedCelebrationPopup::Show(int actIndex) {
  AndroidBackListener::AddListener(this);
  if (titleText)
    titleText->text = LocalizationHelper::Format("STORY_ACT_COMPLETED_TITLE", {std::to_string(actIndex + 1)});
  object().SetActive(true);
  if (!animationPlayer) return;
  animationPlayer->object().SetActive(true);
  animationPlayer->PlayVictoryAnimation();
  if (trophy) trophy->SetActive(!animationPlayer->CurrentAnimationData());
}

void StoryActCompletedCelebrationPopup::HandleClickedClose() {
  AndroidBackListener::RemoveListener(this);
  object().SetActive(false);
  if (animationPlayer) animationPlayer->object().SetActive(false);
}

StoryMissionsList::~StoryMissionsList() { AndroidBackListener::RemoveListener(this); }

void StoryMissionsList::OnCreated() {
  if (content) content->SetActive(false);
  if (celebrationPopup) celebrationPopup->object().SetActive(false);
}

void StoryMissionsList::Show(std::function<void()> handlePopupClosed) {
  handlePopupClosed_ = std::move(handlePopupClosed);
  AndroidBackListener::AddListener(this);
  if (content) content->SetActive(true);
  Refresh();
}

void StoryMissionsList::Refresh() {
  const PlayerData* player = DataContext::Current().player;
  const std::optional<PvERaceProgress> progress = player ? player->GetStorylineProgress() : std::nullopt;
  if (!progress || !storyView || !storyDetailsBottomBarView) return;
  storyDetailsBottomBarView->Initialize(this);
  storyView->Initialize(*progress);
  auto select = [bar = storyDetailsBottomBarView](const PvERaceProgress& place, RaceInfoRewardBadge& badge) {
    if (bar) bar->Show(place, badge);
  };
  if (storyView->rewardListView) storyView->rewardListView->SetSelectionHandler(select);
}

void StoryMissionsList::ShowCelebrationPopup(int actIndex) {
  if (celebrationPopup) celebrationPopup->Show(actIndex);
}

void StoryMissionsList::Hide() {
  AndroidBackListener::RemoveListener(this);
  if (content) content->SetActive(false);
  if (storyDetailsBottomBarView) storyDetailsBottomBarView->Hide();
  if (auto closed = std::exchange(handlePopupClosed_, {})) closed();
}

}  // namespace game
