/*
 * Builds the later tutorial lessons as scripts: a chain of steps is put together first, and Run
 * starts it. The way leads from the season to the teams, then to the shop and its token store, and
 * Record moves the player's progress on between them. That progress decides what follows, so
 * CheckTeamsFTUE can pick up the teams lesson when a tab is opened. The introductions at the end
 * are separate and record no progress here.
 */
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/data/player/tutorial_helper.h"
#include "game/dialogue/script.h"
#include "game/dialogue/tutorial_button.h"
#include "game/dialogue/tutorial_root.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/purchases_service.h"
#include "game/tabs/main_tabs.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/present.h"
#include "game/tutorial/steps.h"
#include "game/tutorial/tutorial_phases.h"
#include "game/ui/pages_stack.h"

// Season, teams and shop, and the features that a flag introduces to players who are past all this.
namespace game {

namespace {

// Names a control until the player taps anywhere, and reports that it was seen.
void Introduce(const char* button, const char* text, const char* event) {
  // The last step keeps the bare pointer to the event's name, so the text must outlive the script.
  // The callers pass string literals.
  Script()
      .Block()
      .Show(button, text, TooltipSide::Right)
      .WaitForTap()
      .Hide(button)
      .Do([event] { Report(event); })
      .Run();
}

// Only adds steps to the caller's script and returns it, so the caller can append its own and has
// to call Run.
Script& ShowTokenStore(Script& script) {
  return script.Point("TOKEN_STORE_TAB", "FTUE_STORE_3", TooltipSide::BottomRight)
      .Wait(0.25f)
      .Say("FTUE_STORE_4")
      .Wait(0.25f);
}

void GiveTokens() {
  GivePresent(FTUE_FREE_CHAIN_PURCHASE_ID, ItemSource::TokenStoreFtue);
  Report("FTUE_TOKEN_STORE_INTRO_SHOWN");
}

// The shop's shelves are filled while its page slides in.
Script& AwaitButton(Script& script, const char* button) {
  struct Task {
    static Routine task_Await(Component& root, const char* button) {
      constexpr float kPatience = 10;  // seconds
      auto there = [button] { return TutorialButton::FindButton(button) != nullptr; };
      // The wait ends after ten seconds even without the button, and the script is then continued
      // all the same. Otherwise a shelf that never fills would leave the lesson stuck.
      co_await Until(there, kPatience);
      static_cast<TutorialRoot&>(root).ExecuteTutorialStep();
    }
  };
  // The script stops at this step, and the routine's ExecuteTutorialStep sets it going again.
  return script.DoAndStop([button] { Task::task_Await(*TutorialRoot::Instance(), button); });
}

Routine task_FinishShopLesson(Component&) {
  auto nothingIsOpened = [] {
    return !PurchasesService::PurchaseInProgress() && !LootboxController::LootboxOpen;
  };
  // The next lesson must not start over a running purchase or an open box.
  co_await Until(nothingIsOpened);
  // Fetched after the wait, as the data may have changed meanwhile. A player who has completed the
  // tutorial gets neither the event nor the token store lesson again.
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player || player->IsFtueCompleted()) co_return;
  Record(FTUEProgress::Done);
  Report(Flags::GameEvents::EVENT_FTUE_DONE);
  TutorialPhases::LaunchStoreTutorial_FtueTokenStore();
}

}  // namespace

// ---------------------------------------------------------------- season

void TutorialPhases::LaunchPersonalSeason() {
  if (!FtueController::HasSeason()) {  // it may have ended while he rode
    // Recorded before the call, because LaunchTeamsIntro reads the progress to choose how it
    // begins.
    Record(FTUEProgress::TeamsIntroForced);
    return LaunchTeamsIntro();
  }
  Script().Block().Point("PERSONAL_SEASON_MAIN", "FTUE_PERSONAL_SEASON_1", TooltipSide::BottomLeft).Run();
}

void TutorialPhases::LaunchPersonalSeasonPopupTutorial() {
  Script()
      .Block()
      .Point("PERSONAL_SEASON_REWARDS_TAB", "FTUE_PERSONAL_SEASON_2", TooltipSide::BottomRight)
      .Say("FTUE_PERSONAL_SEASON_3")
      .Do([] {
        Report("TEAM_TUTORIAL");
        // CheckTeamsFTUE looks for this value and starts the teams lesson when the TEAMS tab is
        // opened.
        Record(FTUEProgress::TeamsIntro);
      })
      .Unblock()
      .Run();
}

// ---------------------------------------------------------------- teams

void TutorialPhases::LaunchTeamsIntro() {
  if (Flags::IsFlagEnabled(Flags::InTeam)) {
    // Has to be read before Record moves the progress on to TeamsJoined, or the test would look at
    // the new value.
    const bool isFromMenu =
        TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::TeamsIntroForced, true);
    Record(FTUEProgress::TeamsJoined);
    Report("TEAM_JOIN");
    if (isFromMenu) LaunchTeamsFinal();  // elsewhere the next tab does
    return;
  }
  Script script;
  // The same test as above: here the player is first pointed to TEAMS, otherwise the text is
  // simply said.
  if (TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::TeamsIntroForced, true)) {
    script.Point("TEAMS", "FTUE_TEAMS_INTRO_1", TooltipSide::Right);
  } else {
    script.Say("FTUE_TEAMS_INTRO_1");
  }
  script
      .Do([] {
        // Without the page nothing is shown, yet the next step still records the visit, so the
        // tutorial can go on.
        if (Page* suggestions = PagesStack::Find("FTUE_TEAMS")) suggestions->Show();
      })
      .Do([] { Record(FTUEProgress::TeamsPageVisited); })
      .Run();
}

void TutorialPhases::LaunchTeamNotJoined(Action noCallback) {
  // The callback is moved into the lambda because the answer comes after this method has returned.
  // The progress is recorded before it runs, so that opening the tab doesn't find TeamsPageVisited
  // and put the question again.
  auto declined = [noCallback = std::move(noCallback)] {
    Record(FTUEProgress::TeamsNotJoined);
    if (noCallback) noCallback();
  };
  Script()
      .Say("FTUE_TEAMS_INTRO_NAG_1", {.layout = Script::Layout::YesNo,
                                      .question = "FTUE_TEAMS_INTRO_NAG_1_QUESTION",
                                      .afterNo = declined})
      .Run();
}

void TutorialPhases::LaunchTeamsDeclined() {
  Record(FTUEProgress::Store);
  LaunchStoreTutorial_FtueStore();
}

void TutorialPhases::LaunchTeamsJoined() { Script().Say("FTUE_TEAMS_INTRO_COOP_1").Run(); }

void TutorialPhases::LaunchTeamsFinal() {
  Script().Say("FTUE_TEAMS_INTRO_FINAL_1").Do([] { Record(FTUEProgress::Store); }).Run();
}

// Returns true only where it puts the question about joining. The tab that was asked for is then
// activated by the answer No. Without player data the progress counts as Undefined, and nothing
// happens.
bool TutorialPhases::CheckTeamsFTUE(const std::string& tab) {
  const PlayerData* player = PlayerDataService::PlayerData();
  switch (player ? player->FtueProgress() : FTUEProgress::Undefined) {
    case FTUEProgress::TeamsIntro:
      if (tab == "TEAMS") LaunchTeamsIntro();
      return false;
    case FTUEProgress::TeamsPageVisited:
      if (tab == "TEAMS" || Flags::IsFlagEnabled(Flags::InTeam)) return false;
      LaunchTeamNotJoined([tab] { MainTabs::ActivateTab(tab); });
      return true;
    case FTUEProgress::TeamsJoined:
      // Moves the progress on first, so that the next tab falls through to the default and the
      // closing words aren't repeated.
      Record(FTUEProgress::TeamsFinal);
      LaunchTeamsFinal();
      return false;
    default:
      return false;
  }
}

// ---------------------------------------------------------------- shop

void TutorialPhases::LaunchStoreTutorial_FtueStore() {
  Script script;
  // The flag spans two scripts: it is set here and cleared in the last steps of
  // LaunchStoreTutorial_FtueTokenStore.
  script.Do([] { Flags::SetLocalFlag(Flags::FTUEShopTutorialActive, true); })
      .Block()
      .Point("SHOP", "FTUE_STORE_1", TooltipSide::Left)
      .Wait(0.75f);
  AwaitButton(script, "FREE_DAILY_SPONSOR_BOX")
      .Point("FREE_DAILY_SPONSOR_BOX", "FTUE_STORE_2", TooltipSide::Left)
      .Wait(0.25f)
      .Do(FinishShopLesson)  // also without a box: he may have fetched it before, or it was refused
      .Run();
}

// The card may be gone before its box is closed, because a sold-out block gets new offers.
void TutorialPhases::FinishShopLesson() { task_FinishShopLesson(*NetworkClient::Instance()); }

void TutorialPhases::LaunchStoreTutorial_FtueTokenStore() {
  Script script;
  script.Block().Wait(0.75f);
  // The step is left out if the shop is already in front, and also if there is no current page.
  if (const MainViewPage* page = MainTabs::CurrentUIPage(); page && page->PageId() != "SHOP")  // he was quick
    script.Point("SHOP", "", TooltipSide::Undefined).Wait(0.5f);
  ShowTokenStore(script)
      .Do([] {
        GiveTokens();
        Flags::SetLocalFlag(Flags::FTUEShopTutorialActive, false);
      })
      .Unblock()
      .Run();
}

// The token store lesson for players who are past the tutorial: the same steps and present, but no
// progress is recorded and FTUEShopTutorialActive isn't touched.
void TutorialPhases::LaunchStoreTutorial_ReturningPlayers() {
  Script script;
  script.Block().Point("SHOP", "FTUE_STORE_TOKEN_STORE_INTRO", TooltipSide::Left).Wait(0.5f);
  ShowTokenStore(script).Do(GiveTokens).Unblock().Run();
}

// ---------------------------------------------------------------- switched on by flags

void TutorialPhases::LaunchMatchmakingIntro() {
  Script().Say("FTUE_MATCHMAKING_DESCRIPTION").Do([] { Report("FTUE_MATCHMAKING_SHOWN"); }).Run();
}

void TutorialPhases::LaunchChallengesIntro() {
  Script().Say("FTUE_CHALLENGE_INTRO_DESCRIPTION").Do([] { Report("FTUE_CHALLENGES_INTRO_SHOWN"); }).Run();
}

void TutorialPhases::LaunchBikeUnlockIntro() {
  Introduce("TECH_TREE_TAB_KTM", "FTUE_BIKE_UNLOCK_DESCRIPTION", "FTUE_BIKE_UNLOCK_INTRO_SHOWN");
}

void TutorialPhases::LaunchBikeRankIntro() {
  Introduce("BIKE_RANK_TAB", "FTUE_BIKE_TOKENS", "FTUE_BIKE_RANK_INTRO_SHOWN");
}

void TutorialPhases::LaunchMentorTutorial() {
  Script().Say("FTUE_MENTORS_INTRO_1").Say("FTUE_MENTORS_INTRO_2").Run();
}

void TutorialPhases::LaunchScrubTutorialIntro() {
  // The scrub tutorial itself is launched as the last step, after both texts.
  Script()
      .Say("FTUE_SCRUBS_INTRO_1")
      .Say("FTUE_SCRUBS_INTRO_2")
      .Do(FtueController::LaunchScrubTutorial)
      .Run();
}

}  // namespace game
