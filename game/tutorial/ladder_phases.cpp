/*
 * Leads the player from the ladder over the reputation track and the mentor to the scrub lesson or
 * towards the season and the teams. The phases queue steps on a Script that point at parts of the
 * menu, and record how far the player has come. IsScrubsAndTricksInFtueEnabled splits the way:
 * with it, reputation leads into the scrub lesson; without it, FinishReputation closes this part.
 */
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/dialogue/script.h"
#include "game/dialogue/tutorial_button.h"
#include "game/garage/tracks/rep_track_page.h"
#include "game/menus/mentors/mentor_info_page.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/lessons/core_game_tutorial_ui.h"
#include "game/tutorial/steps.h"
#include "game/tutorial/tutorial_phases.h"
#include "game/ui/pages_stack.h"

// The ladder with its live opponents, what reputation brings, and the first mentor.
namespace game {

namespace {

void GoToScrubLesson() {
  // LoadNextTutorial reads the record, and ScrubsFtue is what makes it load the scrub lesson.
  Record(FTUEProgress::ScrubsFtue);
  FtueController::LoadNextTutorial();
}

// While scrubs are taught next, the player stays on this way.
void LockProfile(bool locked) {
  // Does nothing without a button or with the flag off. LaunchRepTrackIntro locks, so each way on
  // from there has to unlock: LaunchRepPostCollect does it, and so does LaunchRepTrackHelmetIntro
  // when there is no first present to collect.
  IPlayerProfileButtonTutorialDisabler* button = TutorialPhases::PlayerProfileButtonTutorialDisabler;
  if (button && TutorialPhases::IsScrubsAndTricksInFtueEnabled())
    locked ? button->DisableButton() : button->EnableButton();
}

void FinishReputation() {
  Record(FTUEProgress::RepTrackIntroFinal);
  Report("TEAM_TUTORIAL");
}

void PointAtTheNextRace(const char* tip) {
  // The event button is not always there; the tip then goes to the ordinary race button.
  const bool besideEvent = TutorialButton::FindButton("MENU_RACE_EVENT") != nullptr;
  Script()
      .Point(besideEvent ? "MENU_RACE_EVENT" : "MENU_RACE", tip, TooltipSide::BottomLeft)
      .Wait(1.5f)
      .Run();
}

}  // namespace

bool TutorialPhases::IsScrubsAndTricksInFtueEnabled() {
  return Flags::IsFlagEnabled(Flags::EnableScrubsAndTricksInFtue);
}

// ---------------------------------------------------------------- the ladder

void TutorialPhases::LaunchPvpMenuIntro() { PointAtTheNextRace("FTUE_PVP_INTRO_KELUNE_1"); }
void TutorialPhases::LaunchPvpMenuGuide() { PointAtTheNextRace("FTUE_PVP_INTRO_BUTTON_TIP_1"); }

void TutorialPhases::LaunchPvpResultTutorial() {
  // This step begins in the menu: LoadNextTutorial goes there, and CheckFTUE launches it.
  Record(FTUEProgress::RepTrackIntro);
  FtueController::LoadNextTutorial();
}

void TutorialPhases::LaunchStartMinigameTutorial(Action onComplete) {
  Script()
      .DoAndStop([] {
        CoreGameTutorialUI::ShowSmallMentorDialogue("START_MINIGAME_TUTORIAL_1", "RPM_GAUGE_GREEN_DIMMED");
      })
      .Run(std::move(onComplete));
}

// ---------------------------------------------------------------- reputation

void TutorialPhases::LaunchRepTrackIntro() {
  LockProfile(true);
  Script().Point("MENU_REP_TRACK", "FTUE_REP_TRACK_BUTTON_TIP", TooltipSide::BottomLeft).Run();
}

void TutorialPhases::LaunchRepTrackHelmetIntro() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  Ref<ReputationTrackScroller> scroller;
  // Without the page the scroller stays empty, and the script runs on without scrolling. The
  // actions below hold their own copy, because they run after this method has returned.
  if (auto* page = PagesStack::Find<RepTrackPage>("REPTRACK")) scroller = page->Scroller();
  Script script;
  script
      .Do([scroller] {
        if (scroller) scroller->CenterToTopScore();
      })
      .Block()
      .Wait(1.2f)
      .Show("ULTIMATE_REWARD", "FTUE_KELVORA_HELMET_DESCRIPTION", TooltipSide::BottomLeft)
      .WaitForTap()
      .Hide("ULTIMATE_REWARD")
      .Do([scroller] {
        if (scroller) scroller->CenterToBottomScore();
      })
      .Wait(0.7f)
      .Unblock();

  const bool waiting = !player->reputationTrack.unclaimed.empty();
  const bool collectedBefore = !player->reputationTrack.claimed.empty();
  // Only a first present is collected under guidance. RepTrackPostCollect is recorded before the
  // button is pointed at; if the game ends with the present uncollected, ResetFTUESteps goes back
  // to RepTrackIntro.
  if (waiting && !collectedBefore)
    return script.Do([] { Record(FTUEProgress::RepTrackPostCollect); })
        .Point("REP_TUTORIAL_BUTTON_0", "", TooltipSide::Undefined)
        .Run();

  // One claimed and one unclaimed gives the first text; nothing unclaimed gives the second,
  // whatever was claimed.
  const char* text = waiting ? "FTUE_REP_TRACK_ALREADY_COLLECTED" : "FTUE_REP_TRACK_NOTHING_TO_COLLECT";
  if (!IsScrubsAndTricksInFtueEnabled()) return script.Say(text).Do(FinishReputation).Run();
  // This way does not pass through LaunchRepPostCollect, so the profile is unlocked here.
  LockProfile(false);
  script.Say(text, {.afterNo = GoToScrubLesson}).Run();
}

void TutorialPhases::LaunchRepPostCollect() {
  LockProfile(false);
  // The profile is shown before the mentor's page, so that it lies beneath it, and only if it is
  // not in the stack yet.
  if (Page* profile = PagesStack::Find("PROFILE"); profile && !PagesStack::IsInStack(profile))
    profile->Show();
  if (auto* mentor = PagesStack::Find<MentorInfoPage>("OVERLAY_MENTOR_INFO")) {
    mentor->Show();
    mentor->Init(std::string(NPCCharacter::KEY_CHARACTER_KELUNE_BRESKO));
  }
  Report("NEW_MENTOR_VIEWED");
}

void TutorialPhases::LaunchAfterMentorUpgraded() {
  Script()
      .Say("FTUE_REP_TRACK_FINAL")
      .Do([] {
        if (!IsScrubsAndTricksInFtueEnabled()) return FinishReputation();
        Record(FTUEProgress::ScrubsFtue);
        Report("TEAM_TUTORIAL");
        GoToScrubLesson();
      })
      .Run();
}

void TutorialPhases::LaunchRepTrackFinal() {
  auto final = [] {
    if (FtueController::HasSeason()) {
      // ResetFTUESteps checks the season again at the next start and turns this into
      // PersonalSeasonIntro, or into TeamsIntro if the season has gone.
      Record(FTUEProgress::PersonalSeasonIntroPreStep);
    } else {
      Report("TEAM_TUTORIAL");
      Record(FTUEProgress::TeamsIntro);
    }
    // The guide gets a script of its own, as the one that runs this action still has its Unblock
    // to come.
    Script().Do(LaunchPvpMenuGuide).Run({}, 0.1f);
  };
  Script()
      .Block()
      .Show("MENU_REP_TRACK_NO_BUTTON", "FTUE_COMPOSITE_REPUTATION_REMINDER", TooltipSide::BottomLeft)
      .WaitForTap()
      .Hide("MENU_REP_TRACK_NO_BUTTON")
      .Do(final)
      .Unblock()
      .Run();
}

void TutorialPhases::LaunchMentorBoostIntro() { Script().Say("FTUE_POST_KELUNE_UPGRADE").Run(); }

}  // namespace game
