#include "game/garage/tracks/rep_track_page.h"

#include "game/foundation/tutorial_calls.h"
#include "game/foundation/ui_observables.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(RepTrackPage);

namespace {

// The tutorial leads the player through this page, and out again.
bool HeldByTutorial() {
  const PlayerData* player = DataContext::Current().player;
  return player && player->FtueProgress() <= FTUEProgress::RepTrackPostCollect;
}

}  // namespace

void RepTrackPage::PreparePage() {
  const PlayerData* player = DataContext::Current().player;
  if (!scroller || !player) return;
  scroller->Populate(player->GetPlayerReputation(),
                     DataContext::Current().tables->reputationTrack->rewardTrackItems, popupContent.Get(),
                     ItemSource::RepTrack);
  TutorialCalls& tutorial = Upstairs<TutorialCalls>();
  if (player->FtueProgress() == FTUEProgress::RepTrackIntro) tutorial.LaunchRepTrackHelmetIntro();
  if (closeButton) closeButton->SetActive(!(HeldByTutorial() && tutorial.IsScrubsAndTricksInFtueEnabled()));
}

void RepTrackPage::OnClick_Close() {
  if (!HeldByTutorial() || !Upstairs<TutorialCalls>().IsScrubsAndTricksInFtueEnabled()) Close();
}

void RepTrackPage::OnBackButtonPressed() {
  if (!HeldByTutorial()) Close();
}

void RepTrackPage::Close() {
  if (scroller) scroller->OnDeactivated();
  PageManager::CloseOverlay();
  UIObservables::Refresh();
}

}  // namespace game
