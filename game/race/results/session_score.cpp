/*
 * Keeps the result of the current race in static state: counters that grow during the ride, rows
 * sorted at each insertion, and where time was lost. Races against ghosts replace all rows at once
 * through CreateResultScores(); live races add them singly and rely on Initialize() to have
 * removed the old ones. Places, times and rewards are then read from the sorted rows.
 */
#include "game/race/results/session_score.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/race/bike/ghost_recorder.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/live/remote_player_manager.h"

namespace game {

namespace {

// The ghosts leave before the results come.
std::optional<LostTime> LostToTheWinner(float playerScore) {
  const GhostPlayer* winner = nullptr;
  for (const GhostPlayer* ghost : GhostsManager::GhostPlayers())
    if (ghost->Score() < (winner ? winner->Score() : playerScore)) winner = ghost;
  if (!winner) return {};
  const RaceEvent* race = RaceEvent::Current();
  const bool revs = !race || race->GameMode != GameMode::Ftue;  // a new player's races begin without a gauge
  return LostTime::Between(GhostRecorder::RawData(), winner->Ride(), revs);
}

}  // namespace

std::string SessionScore::ScoreData::Name() const {
  const PlayerData* player = DataContext::Current().player;
  // The opponent's name, else the player's, else the fallback text; the player data may be
  // missing.
  return LocalizationHelper::TextOr(opponentData ? opponentData->Name()
                                    : player     ? player->playerName
                                                 : "",
                                    "TEAM_COOP_NO_NAME");
}

void SessionScore::Initialize() {
  // Nothing else resets the counters, so without this call the stars of the last race would be
  // added to the next.
  counters_ = {};
  scores_.clear();
  lostTime_.reset();
}

float SessionScore::ToScore(float seconds) {
  return static_cast<float>(TimeUtils::FloatTimeToLong(seconds)) / ScoreTimeMultiplayer;
}

int SessionScore::ScoreDataComparer::Compare(const ScoreData& a, const ScoreData& b) {
  if (a.didNotFinish != b.didNotFinish) return a.didNotFinish ? 1 : -1;
  if (!engine::Approximately(a.score, b.score)) return a.score < b.score ? -1 : 1;
  // At equal times the player's row goes first: if a is the player and b isn't, 0 - 1 gives -1.
  return b.IsPlayer() - a.IsPlayer();
}

void SessionScore::AddScore(ScoreData row) {
  scores_.push_back(std::move(row));
  // Stable, so rows that compare equal stay in the order in which they were added.
  std::stable_sort(scores_.begin(), scores_.end(), ScoreDataComparer());
}

void SessionScore::AddGhostScores() {
  for (const GhostPlayer* ghost : GhostsManager::GhostPlayers())
    AddScore({ghost->Score(), ghost->Opponent()});
}

void SessionScore::CreateResultScores(float playerFinishTime, bool didNotFinish) {
  scores_.clear();
  AddGhostScores();
  // A row without opponent data is the player's; IsPlayer() rests on nothing else.
  AddScore({ToScore(playerFinishTime), nullptr, didNotFinish});
  lostTime_ = LostToTheWinner(ToScore(playerFinishTime));
}

void SessionScore::AddPlayerResultScoresPvp(float playerFinishTime, bool didNotFinish) {
  AddScore({ToScore(playerFinishTime), nullptr, didNotFinish});
}

void SessionScore::AddOpponentResultScoresPvp(float opponentFinishTime, bool didNotFinish, bool isInRace) {
  // For an opponent still riding the time is 0, which sorts his row ahead of finished ones until
  // readers look at isInRace.
  AddScore({ToScore(opponentFinishTime), RemotePlayerManager::GetRemotePlayerData(), didNotFinish, isInRace});
}

int SessionScore::GetPlayerPositionIndex() {
  auto player =
      std::find_if(scores_.begin(), scores_.end(), [](const ScoreData& row) { return row.IsPlayer(); });
  return player == scores_.end() ? -1 : static_cast<int>(player - scores_.begin());
}

float SessionScore::GetPlayerFinishTime() {
  int position = GetPlayerPositionIndex();
  // The row of a live opponent who gave up is built on this value: 61.5 here becomes 62.5 there.
  // The player's row therefore has to be added first.
  return position < 0 ? 0 : scores_[static_cast<size_t>(position)].score;
}

int SessionScore::GetReputationGain(int placementIndex, bool includePerks) {
  const RaceEvent* race = RaceEvent::Current();
  if (!race) return 0;
  // Perks matter only in this branch; event points ignore includePerks.
  if (race->GameMode == GameMode::PvpLadder && race->RaceRewardsPvp) {
    const RewardPlacement* reward = race->RaceRewardsPvp->ForPosition(placementIndex);
    if (!reward) return 0;
    return includePerks ? reward->reputationGain.TotalGain() : reward->reputationGain.baseGain;
  }
  if (race->GameMode != GameMode::Event || !race->EventData || !race->EventData->parameters) return 0;
  const ScoreData* row = ElementAt(scores_, placementIndex);
  // Rounded, because a float such as 12.345 times 1000 may land just below the whole millisecond.
  // A place without a row counts as time 0.
  const int time = row ? static_cast<int>(std::lround(row->score * ScoreTimeMultiplayer)) : 0;
  return PointsFor(*race->EventData, race->EventData->rewardTiers.value_or(EventRewardTiers()),
                   {time, Stars(), placementIndex});
}

}  // namespace game
