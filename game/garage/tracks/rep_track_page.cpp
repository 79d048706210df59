#include "game/garage/tracks/rep_track_page.h"

#include "game/data/player/tutorial_helper.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(RepTrackPage);

namespace {

// Until the player has collected his first present, from which the tutorial leads him on. Who looks in before
// he is sent here may leave again.
bool HeldByTutorial() {
  return TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::RepTrackIntro, true) ||
         (TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::RepTrackPostCollect, true) &&
          DataContext::Current().player->reputationTrack.claimed.empty());
}

}  // namespace

void RepTrackPage::PreparePage() {
  const PlayerData* player = DataContext::Current().player;
  if (!scroller || !player) return;
  scroller->Populate(player->GetPlayerReputation(),
                     DataContext::Current().tables->reputationTrack->rewardTrackItems, popupContent.Get(),
                     ItemSource::RepTrack);
  TutorialCalls& tutorial = Upstairs<TutorialCalls>();
  if (TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::RepTrackIntro, true))
    tutorial.LaunchRepTrackHelmetIntro();
  const bool leadsOnByItself = tutorial.IsScrubsAndTricksInFtueEnabled();  // to a lesson
  if (closeButton) closeButton->SetActive(!(HeldByTutorial() && leadsOnByItself));
}

void RepTrackPage::OnClick_Close() {
  if (HeldByTutorial()) return;
  if (scroller) scroller->OnDeactivated();
  PageManager::CloseOverlay();
  UIObservables::Refresh();
  // The player closed the page instead of following the tutorial home after the first mentor.
  if (TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::RepTrackPostCollect, true))
    Upstairs<TutorialCalls>().LaunchAfterMentorUpgraded();
}

}  // namespace game
