/*
 * Answers yes-or-no questions from the player's record, the tables and the services. Each call
 * reads the current data, and the only state kept here is the set of visited tech trees, which
 * silences a tree once it has been seen. Without a player, alerts count as absent, while the two
 * questions about a completed story or storyline answer yes.
 */
#include "game/widgets/markers/simple_ui_states_resolver.h"

#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/player/player_data.h"
#include "game/data/player/tutorial_helper.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/services/challenge_service.h"
#include "game/services/teams_service.h"

namespace game {

namespace {

const PlayerData* Player() { return DataContext::Current().player; }
// Needs the tables to be there; callers that may come early have to wait for CheckReady first.
Tables& AllTables() { return *DataContext::Current().tables; }
bool HasAlert(std::string_view category) { return Player() && Player()->HasAlert(category); }
bool IsRewardOnly(const PvERaceMission* mission) { return mission && mission->rewardOnly; }
bool IsOver(const std::optional<PvERaceProgress>& progress) {
  // No progress counts as nothing left to play.
  return !progress || progress->IsWholeStoryComplete();
}

}  // namespace

bool SimpleUIStatesResolver::CheckReady(bool checkAssets, bool checkTeams) {
  // The player is needed in every case; assets and teams only when asked for.
  return Player() && (!checkAssets || BootState::allLoaded) &&
         (!checkTeams || TeamsService::FullTeamsQueried);
}

bool SimpleUIStatesResolver::CanUnlockBikeForTechTree(const TechTreeData* techTree) {
  // A visited tree says no even while a bike in it can still be unlocked.
  if (!CheckReady(true, false) || !techTree || visitedTechTrees_.contains(techTree->id)) return false;
  return std::ranges::any_of(techTree->nodeData,
                             [techTree](const TechTreeNode& node) { return techTree->CanUnlockNow(node); });
}

bool SimpleUIStatesResolver::CanUnlockBikeForTechTree(const std::string& techTreeId) {
  return CanUnlockBikeForTechTree(TechTreeData::Find(techTreeId));
}

bool SimpleUIStatesResolver::CanUnlockNewBikes() {
  // Passes through the check above, so visited trees are left out: with two trees ready and one
  // visited, the other still gives true.
  return std::ranges::any_of(*AllTables().techTrees,
                             [](const TechTreeData& tree) { return CanUnlockBikeForTechTree(&tree); });
}

void SimpleUIStatesResolver::OnVisitTechTree(const std::string& techTreeId) {
  if (!techTreeId.empty()) visitedTechTrees_.insert(techTreeId);
}

bool SimpleUIStatesResolver::IsMentorLevelUpAvailable() {
  return Player() && std::ranges::any_of(AllTables().mentors->mentors, [](const auto& mentor) {
           return Player()->CanLevelUpMentor(mentor.id, Player()->GetMentorLevel(mentor.id));
         });
}

bool SimpleUIStatesResolver::HasUnclaimedReputationTrackItems() {
  return HasAlert(ALERT_TYPE_RANKUP) || (Player() && AllTables().reputationTrack->GetLowestUnclaimedReward());
}

bool SimpleUIStatesResolver::HasUnclaimedAchievementRewards() {
  auto rule = std::make_shared<AchievementRewardItemRule>();
  const CustomRewardTrackData* track =
      AllTables().customRewardTracks->GetCustomRewardTrack(AllTables().achievements->rewardTrackId, rule);
  // Without a track the loop ends before its first step and the answer is no.
  for (int index = 0; track && index < int(track->rewardTrack.size()); ++index)
    if (rule->CanCollect(index)) return true;
  return false;
}

bool SimpleUIStatesResolver::CanCollectMissionBoards() {
  const TeamsTrack* teams = DataContext::Current().teams;
  // There is no board to ask unless all is ready and a team is set; after that the lootbox or a
  // single mission is enough.
  const Board* board = CheckReady(true, true) && teams && teams->team ? teams->CurrentBoard() : nullptr;
  if (!board) return false;
  const RewardLootbox* box = board->NextRewardLootbox();
  return (box && box->Claimable()) || std::ranges::any_of(board->missions, &Mission::Claimable);
}

bool SimpleUIStatesResolver::HasUnclaimedTeamBadges() {
  return Player() && !SeasonBadgeData::GetUnclaimedBadges(Player()->earnedBadges).empty();
}

bool SimpleUIStatesResolver::NewChallengeAvailable() {
  // Also keeps the lambda below from reading the data of a challenge that isn't there.
  if (!Player() || !ChallengeService::DailyChallengesUnlocked() || !ChallengeService::HasDailyChallenge())
    return false;
  return std::ranges::any_of(Player()->alerts, [](const Alert& alert) {
    // The id must match too: an alert left from another challenge doesn't count for the present
    // one.
    return alert.category == ALERT_TYPE_NEW_DAILY_CHALLENGE &&
           alert.id == ChallengeService::DailyChallengeData()->id;
  });
}

bool SimpleUIStatesResolver::HasUnclaimedDailyChallengeRewards() {
  // The order matters: the data is read only once a challenge is known to be entered.
  return ChallengeService::HasEnteredChallenge() &&
         ChallengeService::DailyChallengeData()->HasUnclaimedRewards();
}

bool SimpleUIStatesResolver::HasFTUEChallengeIntro() {
  return TutorialHelper::IsFtueStepCompleted(FTUEProgress::RepTrackIntroFinal) &&
         Flags::IsFlagEnabled(Flags::FTUEChallengesIntro);
}

bool SimpleUIStatesResolver::HasNewStoryContent() { return HasAlert(ALERT_TYPE_NEW_STORY_CONTENT); }
bool SimpleUIStatesResolver::HasNewStorylineContent() { return HasAlert(ALERT_TYPE_NEW_STORYLINE_CONTENT); }
bool SimpleUIStatesResolver::IsPveEpisodeCompleted() {
  // A current mission that only gives a reward marks the end of the episode; having no current
  // mission gives no.
  return Player() && IsRewardOnly(Player()->GetCurrentMission());
}
bool SimpleUIStatesResolver::IsStorylineActCompleted() {
  return Player() && IsRewardOnly(Player()->GetCurrentStorylineMission());
}
bool SimpleUIStatesResolver::IsPveStoryComplete() {
  return !Player() || IsOver(Player()->GetPveRaceProgress());
}
bool SimpleUIStatesResolver::IsAvailableStorylineCompleted() {
  return !Player() || IsOver(Player()->GetStorylineProgress());
}

}  // namespace game
