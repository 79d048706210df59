/*
 * Builds the sights of the season, the achievements and the daily challenge. For the season and
 * achievements, bot commands change the player's standing, a fetch brings the result into the
 * service, and a refresh shows it before buttons are pressed. The challenge is written into its
 * service locally and then opened from the map. TellOfProgress instead hands changed copies of the
 * tracks to the controller that reports progress.
 */
#include "game/foundation/flags.h"
#include "tests/journeys/pictures/sights.h"

#include "engine/ui/scroll_rect.h"
#include "game/backend/requests/network_client.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/menus/results/progress_item_controller.h"
#include "game/services/achievements_service.h"
#include "game/services/challenge_service.h"
#include "game/services/season_service.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

// Somebody who has won some points, and finished missions.
Phone::Doing InTheSeason(int points, std::vector<std::string> buttons) {
  // The bot's commands come first and the fetch after them, so that it brings their results.
  // Settling in between lets the answer arrive before the pages are refreshed and the buttons
  // pressed.
  return [points, buttons](Player& player) {
    player.GoHome();
    player.Bot("set season points " + std::to_string(points));
    for (int mission = 0; mission < 3; ++mission) player.Bot("season complete season-mission");
    SeasonService::Async_GetSeason(*NetworkClient::Instance());
    player.Settle();
    UIObservables::Refresh();
    for (const std::string& button : buttons) player.Press(button);
    player.Settle();
  };
}

// As if he had ridden so far in today's challenge. Without a tier he hasn't entered it.
Phone::Doing InTheChallenge(ChallengeProgress progress, std::vector<std::string> buttons = {}) {
  return [=](Player& player) {
    // The flag is set and the progress stored before the map is opened, because the plate pressed
    // there leads to a page that shows both.
    Flags::SetLocalFlag(Flags::EnterDailyChallenges, true);
    // The captured progress is constant inside the lambda, so a copy is changed. It takes over the
    // price of an attempt from the current challenge, which callers therefore needn't give.
    ChallengeProgress now = progress;
    now.attemptPurchasePrice = ChallengeService::DailyChallengeData()->progress.attemptPurchasePrice;
    ChallengeService::UpdateChallengeProgress(ChallengeService::DailyChallengeData()->id, now);
    // The plate always goes first and the caller's buttons follow. {"Tiers/Row/Tier5"} thus
    // becomes two presses: the challenge on the map, then the fifth tier.
    std::vector<std::string> all{"CHALLENGE_DAILY/Challenge/Plate"};
    all.insert(all.end(), buttons.begin(), buttons.end());
    OnTheMap(all)(player);
  };
}

// Somebody who has much to collect.
Phone::Doing Achieving(int points, std::vector<std::string> buttons) {
  return [points, buttons](Player& player) {
    player.GoHome();
    // The reset comes before the new values, or it would wipe them out again.
    player.Bot("achievement reset");
    player.Bot("set achievement points " + std::to_string(points));
    // The name and the number are joined to the command, as in "set achievement progress RACES 7".
    for (const char* progress : {"RACES 7", "STARS 640", "PARTS 31", "CLOSE 3", "LEVELS 5", "TRICKS 9"})
      player.Bot(std::string("set achievement progress ") + progress);
    AchievementsService::Async_GetAchievements(*NetworkClient::Instance());
    player.Settle();
    // Changed in the service's own track, hence the reference. It has to follow the fetch, which
    // could otherwise replace the level again.
    for (auto& one : AchievementsService::AchievementTrack()->progress)
      if (one.id == "BIKES") one.level = 3;  // all of its levels
    UIObservables::Refresh();
    for (const std::string& button : buttons) player.Press(button);
    player.Settle();
  };
}

// Two achievements and two missions have advanced.
void TellOfProgress(Player& player) {
  // Copies, so that the service's tracks keep their old values and the controller has something to
  // compare the new ones with. PARTS is given exactly the score of its next level, while LEVELS
  // gets 3.
  AchievementTrack achievements = *AchievementsService::AchievementTrack();
  for (AchievementTrack::AchievementData& one : achievements.progress)
    if (one.id == "LEVELS" || one.id == "PARTS") one.score = one.id == "PARTS" ? one.nextLevelScore : 3;
  SeasonTrack season = *SeasonService::SeasonTrack();
  // The first mission moves to 3 and the last one reaches its target. The season must have
  // missions; with a single one, the second line would win.
  season.missions.front().score = 3;
  season.missions.back().score = season.missions.back().target;
  auto* controller = Scenes::FindComponent<ProgressItemController>();
  controller->UpdateAchievementTracking(achievements);
  controller->UpdateSeasonTracking(season);
  player.Wait(2.2f);
}

}  // namespace

// In the challenge sights, `claimed` against `currentMission` tells whether a box waits. With
// mission 2 and {0, 1} claimed there is nothing left to collect and the race can start; with
// mission 2 and only {0}, the box of mission 1 is still there.
std::vector<Sight> SeasonSights() {
  return {
      {"season", InTheSeason(320, {"Main/Season"})},
      {"season-rewards", InTheSeason(320, {"Main/Season", "Tabs/Rewards"})},
      {"season-summit", InTheSeason(320, {"Main/Season", "Tabs/Rewards", "Season/Progress/ToTop"}),
       Phone::Owner::Beginner},
      {"season-completed", InTheSeason(2400, {"Main/Season"})},
      {"menu-season", InTheSeason(1500, {})},
      {"achievements", Achieving(140, {"Main/Achievements"})},
      {"achievements-end",
       [](Player& player) {
         Achieving(140, {"Main/Achievements"})(player);
         // Applied to the scroll views that are found, so the list needn't be known by name.
         // Position 0 is the end of the list.
         for (ScrollRect* view : Scenes::FindComponents<ScrollRect>()) view->SetVerticalPosition(0);
         player.Settle();
       }},
      {"achievements-rewards", Achieving(140, {"Main/Achievements", "Tabs/Rewards"})},
      {"achievements-summit",
       Achieving(1000, {"Main/Achievements", "Tabs/Rewards", "Achievements/Progress/ToTop"})},
      {"challenge-locked", OnTheMap({"CHALLENGE_DAILY/Challenge/Plate"})},
      {"challenge-tiers", InTheChallenge({})},
      {"challenge-tier", InTheChallenge({}, {"Tiers/Row/Tier5"})},
      {"challenge-bikes",
       [](Player& player) {
         // Emptied before the challenge is opened, so that the page finds no bike to offer.
         Player::Record().bikes = {};
         InTheChallenge({})(player);
       }},
      {"challenge-new-bike",
       [](Player& player) {
         InTheChallenge({})(player);
         Revealing("BIKE_TIER_2_HALBREK_150", "")(player);
       }},
      {"challenge-race",
       InTheChallenge({.currentMission = 1, .selectedTier = 1, .claimed = {0}, .attemptsLeft = 3})},
      {"challenge-start",
       [](Player& player) {
         InTheChallenge({.currentMission = 2, .selectedTier = 2, .claimed = {0, 1}, .attemptsLeft = 3},
                        {"ChallengePanel/Panel/Race/Go"})(player);
         // Go loads a race, which takes a while, so the start is waited for before the picture
         // settles.
         player.WaitFor("Ways/Start", 40);
         player.Settle();
         player.Wait(1);
       }},
      {"challenge-box",
       InTheChallenge({.currentMission = 2, .selectedTier = 2, .claimed = {0}, .attemptsLeft = 2})},
      {"challenge-out",
       InTheChallenge({.currentMission = 3, .selectedTier = 3, .claimed = {0, 1, 2}, .canWatchAd = true})},
      {"challenge-done",
       InTheChallenge(
           {.currentMission = 5, .selectedTier = 4, .claimed = {0, 1, 2, 3, 4}, .attemptsLeft = 1})},
      {"progress", TellOfProgress},
  };
}

}  // namespace journeys
