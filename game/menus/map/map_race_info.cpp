/*
 * Fills the story panel from the player's race progress and reacts to touches on its badges and
 * button. Initialize reads the progress and hands over to Fill, which lists the act's missions and
 * shows the present one. A touched badge arrives through HandleClickedMission, which moves the
 * selection before the details change. progress_ is a copy, so it stays as it was at the last
 * ReadProgress until a claim reads it again.
 */
#include "game/menus/map/map_race_info.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/story_actions.h"
#include "game/menus/map/story_controller.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MapRaceInfoStory);

void MapRaceInfoBase::HandleClickedMission(RaceInfoRewardBadge& badge) {
  StoryActions::Select(badge, *rewardRoot);
  OnClick_Mission(badge);
}

void MapRaceInfoStory::ReadProgress() {
  progress_ = DataContext::Current().player->GetPveRaceProgress().value_or(PvERaceProgress{-1});
}

void MapRaceInfoStory::Initialize(std::function<void()> closed) {
  Open(UIBank::FindColor(StoryActions::kColor), std::move(closed));
  ReadProgress();
  // Fill reads through Act without a test, so a missing act has to end here.
  if (progress_.IsWholeStoryComplete() || !progress_.Act) return Hide();
  Fill();
}

void MapRaceInfoStory::Fill() {
  actText->text = LocalizationHelper::Find(progress_.Act->title) + " - " + StoryActions::StepOf(progress_);
  content->SetActive(true);
  currentMission_ = StoryActions::MissionAt(progress_, progress_.RaceIndex);
  if (RaceInfoRewardBadge* current =
          StoryActions::ListMissions(progress_, *missionBadge, *rewardRoot, *this, StoryActions::kColor)) {
    current->SetSelected(true);
    ScrollRectExtension::FocusToNewChild(*scrollRect, current->object());
  }
  ShowInfo(currentMission_);
}

void MapRaceInfoStory::ShowInfo(const PvERaceMission* mission) {
  // Comparing addresses is enough, since both pointers come from MissionAt on the same progress_.
  raceButton->interactable = mission == currentMission_;
  StoryActions::ShowMission(
      mission, {opponentInfo, lootboxObject, lootboxImage, lootboxTitle, raceButton, raceButtonCaption});
}

void MapRaceInfoStory::OnClick_Mission(RaceInfoRewardBadge& badge) {
  ShowInfo(StoryActions::MissionAt(progress_, badge.MissionOrder()));
}

void MapRaceInfoStory::OnClick_StartRace() {
  if (!currentMission_) return;
  // A race leaves the map, but a reward keeps the content up, because OnClaimed fills it again.
  if (!currentMission_->rewardOnly) content->SetActive(false);
  StoryActions::Begin(*currentMission_, "", [panel = Ref<MapRaceInfoStory>(this)] {
    if (panel) panel->OnClaimed();
  });
}

// The box may have stood between two races of the act, or at its end.
void MapRaceInfoStory::OnClaimed() {
  // The act's index is kept before ReadProgress overwrites progress_; -1 stands for having had no
  // act.
  const int act = progress_.Act ? progress_.Act->actIndex : -1;
  ReadProgress();
  if (progress_.Act && progress_.Act->actIndex == act && !progress_.IsWholeStoryComplete()) {
    Fill();
    StoryController::CreateStory();
  } else {
    Hide();
    StoryController::LeadToNextAct();
  }
}

}  // namespace game
