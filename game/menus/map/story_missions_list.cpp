/*
 * Runs the storyline's screen: the list of missions, the bar with the selected mission's details,
 * and the popup that celebrates an act. Refresh reads the player's progress and hands StoryView a
 * handler, which calls the bar's Show for each selected badge. After a claim OnClaimed reads the
 * progress again and either closes the screen or celebrates and refreshes it.
 */
#include "game/menus/map/story_missions_list.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/story_actions.h"
#include "game/menus/map/story_controller.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(StoryDetailsBottomBarView);
COMPONENT(StoryActCompletedCelebrationPopup);
COMPONENT(StoryMissionsList);

// The progress must have an Act, which is read without a check. StoryView::Initialize ensures this
// by returning before it selects a badge when there is none.
void StoryDetailsBottomBarView::Show(const PvERaceProgress& progress,
                                     const RaceInfoRewardBadge& selectedBadge) {
  object().SetActive(true);
  progress_ = progress;
  currentMission_ = StoryActions::MissionAt(progress, selectedBadge.MissionOrder());
  StoryActions::ShowMission(currentMission_, {opponentInfo, lootBoxView, lootBoxImage, lootBoxTitle,
                                              raceButton, raceButtonCaption});
  // A mission that only gives a reward has no race, so no track is shown for it.
  const bool race = currentMission_ && !currentMission_->rewardOnly;
  track->object().SetActive(race);
  if (race) track->SetContent(currentMission_->constraints.sceneName);

  const int tier = progress.Act->minBikeTier;
  const bool hasBike = DataContext::Current().player->HasEligibleBikeForMinimumTier(tier);
  // A fitting bike is not enough: only the badge of the current mission can be started, while
  // others can just be looked at.
  raceButton->interactable = hasBike && selectedBadge.Current();
  WriteOrHide(missionNotAvailableInfo,
              hasBike ? "" : LocalizationHelper::Format("TIER_X_BIKE_REQUIRED", {std::to_string(tier)}));
}

void StoryDetailsBottomBarView::Hide() {
  object().SetActive(false);
  track->object().SetActive(false);
  lootBoxView->SetActive(false);
}

void StoryDetailsBottomBarView::OnClick_StartRace() {
  if (!currentMission_) return;
  // The Ref lets the callback notice that the bar is gone by the time of the claim. The act's
  // index is copied now, because selecting another badge overwrites progress_.
  auto claimed = [view = Ref<StoryDetailsBottomBarView>(this), act = progress_.Act->actIndex] {
    if (view) view->OnClaimed(act);
  };
  StoryActions::Begin(*currentMission_, progress_.storylineId, claimed);
}

void StoryDetailsBottomBarView::OnClaimed(int act) {
  const std::optional<PvERaceProgress> now = DataContext::Current().player->GetStorylineProgress();
  auto& list = *object().FindInParents<StoryMissionsList>();
  if (!now || !now->Act || now->IsWholeStoryComplete()) {
    list.Hide();
  } else {
    // Hiding must come before Refresh, which selects the current mission and so shows the bar
    // again through the handler.
    Hide();
    list.celebrationPopup->Show(act);
    list.Refresh();
  }
  StoryController::UpdateStorylineMapBadgeView();
}

void StoryActCompletedCelebrationPopup::Show(int actIndex) {
  AndroidBackListener::AddListener(this);
  // Acts count from 0 in the data and from 1 on the screen: actIndex 1 gives "2".
  titleText->text = LocalizationHelper::Format("STORY_ACT_COMPLETED_TITLE", {std::to_string(actIndex + 1)});
  object().SetActive(true);
  animationPlayer->object().SetActive(true);
  animationPlayer->PlayVictoryAnimation();
  trophy->SetActive(!animationPlayer->CurrentAnimationData());
}

void StoryActCompletedCelebrationPopup::HandleClickedClose() {
  // Undoes the AddListener in Show; the back key comes through here too.
  AndroidBackListener::RemoveListener(this);
  object().SetActive(false);
  animationPlayer->object().SetActive(false);
}

void StoryMissionsList::Show(std::function<void()> closed) {
  Open({}, std::move(closed));
  content->SetActive(true);
  Refresh();
}

void StoryMissionsList::Refresh() {
  const std::optional<PvERaceProgress> progress = DataContext::Current().player->GetStorylineProgress();
  if (!progress) return;
  // The progress is captured by value because RewardListView keeps the handler for later clicks,
  // long after this method has returned.
  storyView->Initialize(*progress, [bar = storyDetailsBottomBarView, progress](RaceInfoRewardBadge& badge) {
    bar->Show(*progress, badge);
  });
}

void StoryMissionsList::Hide() {
  storyDetailsBottomBarView->Hide();
  MapPanel::Hide();
}

}  // namespace game
