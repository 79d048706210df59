#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/data/races/race_counters.h"
#include "game/race/results/lost_time.h"

namespace game {

struct OpponentData;

// The result of the race being ridden: a row for each racer, the best first, and what the player has achieved
// on the way. It stays until the next race begins.
class SessionScore {
 public:
  struct ScoreData {
    float score = 0;                                   // seconds, in whole milliseconds
    std::shared_ptr<const OpponentData> opponentData;  // none: the player
    bool didNotFinish = false;
    bool isInRace = false;  // still riding

    bool IsPlayer() const { return !opponentData; }
    std::string Name() const;
  };

  // Who comes first: the faster one; at the same time the player; whoever didn't finish last.
  struct ScoreDataComparer {
    static int Compare(const ScoreData& a, const ScoreData& b);
    bool operator()(const ScoreData& a, const ScoreData& b) const { return Compare(a, b) < 0; }
  };
  static constexpr float ScoreTimeMultiplayer = 1000;  // milliseconds a second

  static void Initialize();

  static void AddStars(int count) { counters_.starCount += count; }
  static void AddSpeedBoost() { ++counters_.timesBoostGained; }
  static void AddPerfectDrift() { ++counters_.timesFlawlessCorners; }
  static void AddPerfectLanding() { ++counters_.timesLandedDownhill; }
  static void AddScrub() { ++counters_.timesScrubs; }
  static void AddPerfectScrub() { ++counters_.timesPerfectScrubs; }
  static void AddTrick() { ++counters_.timesTricks; }
  static void AddPerfectTrick() { ++counters_.timesPerfectTricks; }
  static const RaceCounters& Counters() { return counters_; }
  static int Stars() { return counters_.starCount; }
  // Only tests call these, and nothing the last four.
  static int SpeedBoosts() { return counters_.timesBoostGained; }
  static int ThreeStarDrifts() { return counters_.timesFlawlessCorners; }
  static int ThreeStarLandings() { return counters_.timesLandedDownhill; }
  static int Scrubs() { return counters_.timesScrubs; }
  static int ThreeStarScrubs() { return counters_.timesPerfectScrubs; }
  static int Tricks() { return counters_.timesTricks; }
  static int ThreeStarTricks() { return counters_.timesPerfectTricks; }

  // The player's time against the ghosts of this race.
  static void CreateResultScores(float playerFinishTime, bool didNotFinish);
  // A live race's rows come one by one.
  static void AddPlayerResultScoresPvp(float playerFinishTime, bool didNotFinish);
  static void AddOpponentResultScoresPvp(float opponentFinishTime, bool didNotFinish, bool isInRace);
  static void AddOpponentResultScoresPvpDNF() {
    AddOpponentResultScoresPvp(GetPlayerFinishTime() + 1, true, false);
  }
  static void AddOpponentResultScoresPvpInRace() { AddOpponentResultScoresPvp(0, false, true); }
  static void AddGhostScores();
  static void AddScore(ScoreData row);  // keeps the order
  static const std::vector<ScoreData>& Scores() { return scores_; }
  static int GetPlayerPositionIndex();  // 0 is the winner, -1 without a result
  static float GetPlayerFinishTime();
  // Against the best ghost. None for the winner.
  static const std::optional<LostTime>& WhereTimeWasLost() { return lostTime_; }
  // Reputation or event points that a place gives.
  static int GetReputationGain(int placementIndex, bool includePerks);

  static float ToScore(float seconds);  // whole milliseconds, rounded down

 private:
  static inline RaceCounters counters_;
  static inline std::vector<ScoreData> scores_;
  static inline std::optional<LostTime> lostTime_;
};

}  // namespace game
