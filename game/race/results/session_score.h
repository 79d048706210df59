#pragma once

#include <memory>
#include <string>
#include <vector>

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

  static void AddStars(int count) { stars_ += count; }
  static void AddSpeedBoost() { ++speedBoosts_; }
  static void AddPerfectDrift() { ++threeStarDrifts_; }
  static void AddPerfectLanding() { ++threeStarLandings_; }
  static void AddScrub() { ++scrubs_; }
  static void AddPerfectScrub() { ++threeStarScrubs_; }
  static void AddTrick() { ++tricks_; }
  static void AddPerfectTrick() { ++threeStarTricks_; }
  static int Stars() { return stars_; }
  static int SpeedBoosts() { return speedBoosts_; }
  static int ThreeStarDrifts() { return threeStarDrifts_; }
  static int ThreeStarLandings() { return threeStarLandings_; }
  static int Scrubs() { return scrubs_; }
  static int ThreeStarScrubs() { return threeStarScrubs_; }
  static int Tricks() { return tricks_; }
  static int ThreeStarTricks() { return threeStarTricks_; }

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
  static inline int stars_ = 0, speedBoosts_ = 0, threeStarDrifts_ = 0, threeStarLandings_ = 0;
  static inline int scrubs_ = 0, threeStarScrubs_ = 0, tricks_ = 0, threeStarTricks_ = 0;
  static inline std::vector<ScoreData> scores_;
  static inline std::optional<LostTime> lostTime_;
};

}  // namespace game
