/*
 * Holds stars, feats and sorted result rows of one race in static members, and derives place, time
 * and reward from them. Initialize() clears everything before a race; CreateResultScores()
 * replaces the rows but leaves the counters, since stars may still be paid out as points.
 */
#include "game/race/session_score.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "game/data/data_context.h"
#include "game/data/event_data.h"
#include "game/data/ghosts.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/localization_helper.h"

namespace game {

std::string SessionScore::ScoreData::Name() const {
  const PlayerData* player = DataContext::Current().player;
  // An opponent's name, or the player's if the row has no opponent. An empty one is replaced by a
  // localized text.
  std::string name = opponentData ? opponentData->playerName : player ? player->playerName : "";
  return name.empty() ? LocalizationHelper::Find("TEAM_COOP_NO_NAME") : name;
}

void SessionScore::Initialize() {
  stars_ = speedBoosts_ = threeStarDrifts_ = threeStarLandings_ = 0;
  scrubs_ = threeStarScrubs_ = tricks_ = threeStarTricks_ = 0;
  scores_.clear();
}

float SessionScore::ToScore(float seconds) {
  // Cuts to whole milliseconds, never up: 12.3456 becomes 12345.6, then 12345, then 12.345. The
  // product is formed in double to lose less precision.
  return static_cast<float>(std::floor(static_cast<double>(seconds) * 1000) / 1000);
}

bool SessionScore::Precedes(const ScoreData& a, const ScoreData& b) {
  // Whoever finished comes before whoever didn't, even with a worse time.
  if (a.didNotFinish != b.didNotFinish) return b.didNotFinish;
  if (!engine::Approximately(a.score, b.score)) return a.score < b.score;
  // False for two equal rows, as the sort demands of its comparison.
  return a.IsPlayer() && !b.IsPlayer();
}

void SessionScore::AddScore(ScoreData row) {
  scores_.push_back(std::move(row));
  std::stable_sort(scores_.begin(), scores_.end(), Precedes);
}

void SessionScore::CreateResultScores(float playerFinishTime, bool didNotFinish,
                                      std::vector<ScoreData> ghosts) {
  // The ghosts may come in any order, because adding the player sorts the whole list.
  scores_ = std::move(ghosts);
  AddScore({ToScore(playerFinishTime), nullptr, didNotFinish, false});
}

int SessionScore::GetPlayerPositionIndex() {
  auto player =
      std::find_if(scores_.begin(), scores_.end(), [](const ScoreData& row) { return row.IsPlayer(); });
  return player == scores_.end() ? -1 : static_cast<int>(player - scores_.begin());
}

float SessionScore::GetPlayerFinishTime() {
  int position = GetPlayerPositionIndex();
  // Without a player's row the time is 0, which can't be told from a real 0 here.
  return position < 0 ? 0 : scores_[static_cast<size_t>(position)].score;
}

int SessionScore::GetReputationGain(int placementIndex, bool includePerks) {
  const RaceEvent* race = RaceEvent::Current();
  if (!race) return 0;
  if (race->GameMode == GameMode::PvpLadder && race->RaceRewardsPvp) {
    const RewardPlacement* reward = race->RaceRewardsPvp->ForPosition(placementIndex);
    if (!reward) return 0;
    return includePerks ? reward->reputationGain.TotalGain() : reward->reputationGain.baseGain;
  }
  if (race->GameMode == GameMode::Event && race->EventData && race->EventData->parameters) {
    const EventData& event = *race->EventData;
    const Parameters& rules = *event.parameters;
    // Points go by place or stars if there are no time tiers, or if the rules ask for places;
    // otherwise the time decides.
    if (!event.rewardTiers || event.rewardTiers->tiers.empty() || rules.rewardsPerPosition) {
      if (rules.starsAsRewardPoints) return stars_;
      // A place of -1 turns into a huge unsigned number, fails the size check and earns 0.
      auto place = static_cast<size_t>(placementIndex);
      return place < rules.eventRewardPoints.size() ? rules.eventRewardPoints[place] : 0;
    }
    if (placementIndex < 0 || placementIndex >= static_cast<int>(scores_.size())) return 0;
    float seconds = scores_[static_cast<size_t>(placementIndex)].score;
    // Rounded and not cut, since 12.345 seconds as a float may give slightly less than 12345.
    return event.rewardTiers->GetRewardPoints(static_cast<int>(std::lround(seconds * 1000)));
  }
  return 0;
}

}  // namespace game
