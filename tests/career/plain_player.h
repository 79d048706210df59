#pragma once

#include <atomic>
#include <set>

#include "game/data/find.h"
#include "game/data/goals/story.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/reward_track.h"
#include "game/data/teams/teams.h"
#include "tests/career/ride_times.h"
#include "tests/server/career.h"

// Somebody who has just finished the tutorial, mostly rides plainly, never pays and does what most would: he
// collects what is there, buys what he can, and saves for the next bike. He speaks with the server as the
// game does, and moves its clock by the time that all this takes him.
class PlainPlayer {
 public:
  struct Habits {
    bool watchesVideos = false;  // those that bring something
    bool sellsGold = false;      // for cash, but for what he may need for fuel
    game::SimulatedRider::Habits rides = game::SimulatedRider::kPlain;
  };
  struct Ride {
    int minute = 0;                 // since he began
    std::string mode;               // "PVP_LADDER"; empty for the morning, before the first one
    int place = 0;                  // 0 is the winner's
    std::vector<std::string> news;  // what he had never had before, once he had collected and bought
    int parts = 0;                  // of bikes, bought after it
    int boxes = 0;                  // opened after it
  };
  struct Day {
    std::vector<Ride> rides;
    int secondsWithoutFuel = 0;  // in which he rode something else, or waited
  };

  PlainPlayer(int port, std::atomic<int64_t>& clock, int seed, Habits habits);
  ~PlainPlayer();

  Day Play(int seconds);

  const game::PlayerData& Record() const { return record_; }
  int BestTier() const;
  int Parts() const;  // of all his bikes
  int PowerOfNewest() const { return record_.GetBikePower(NewestBike()); }
  int PowerOfStrongest() const { return record_.GetBikePower(StrongestBike()); }
  int TechPoints() const;
  std::string StoryPlace() const;  // "swamp 3", or "finished"
  bool HasFinishedTheStory() const;

  std::map<std::string, int> refusals;  // by address

 private:
  static constexpr int kPause = 3;  // other races before he tries again what he has lost

  // What he was given while he learned to ride.
  void TakeTheTutorialsPresents();
  void Look();  // at his record
  void Spend(Day& day, int seconds);
  bool HasFuel() const { return record_.fuel.Compute(clock_).fuelLeft > 0; }
  void NoteNews(Day& day);
  std::set<std::string> Things() const;

  // presents.cpp: everything that can be collected.
  void Collect();
  void CollectTracks();
  void CollectSeason();
  void CollectAchievements();
  void CollectFromTeam();
  void CollectStoryBoxes();
  void TakeFreeOffers();
  void SpendInTokenStore();
  void ClaimReward(const game::RewardTrackItemBase& reward, const std::string& address);
  void ClaimBox(const std::string& address) { boxes_ += Ask(address); }
  bool Buy(const std::string& offer);
  // False when the server refuses. A player's game would begin anew then, so the report names what it was.
  bool Ask(const std::string& address, const std::string& body = "{}");

  void Improve();
  void BuyCash();
  void BuyBikes();
  void BuyParts();
  void BuyParts(const game::BikeData& bike, int most);
  void LearnFromMentors();
  // A bike that he lacks, and whose tree would let him have it next.
  struct Wish {
    const game::TechTreeData* tree = nullptr;
    const game::BikeData* bike = nullptr;
    int price = 0, points = 0, missing = 0;  // cash; tech points to unlock it, and those that he lacks
    bool within = false;                     // he buys it as soon as he has the cash
  };
  std::vector<Wish> Wishes() const;
  bool CostsHim(const Wish& wish, const Wish& better) const;
  const game::BikeData* StrongestBike() const;
  const game::BikeData* NewestBike() const;  // of his highest tier
  const game::BikeData* LadderBike() const;

  bool RaceOn(Day& day);  // false when there is nothing to ride
  bool RaceChallenge(Day& day);
  // The main story, or the side story that he is in.
  struct Line {
    std::string mode;
    int racesSinceDefeat = kPause;
  };
  int PowerOf(const game::PvEBike& bike) const;
  bool RaceStory(Day& day, Line& line, bool evenIfHopeless);
  std::optional<game::PvERaceProgress> PlaceIn(const Line& line) const;
  bool RaceLadder(Day& day);
  // Tells whether he has won.
  bool Race(Day& day, const std::string& mode, const std::string& parameter, const std::string& scene,
            const game::BikeData& bike);

  PlayerClient client_;
  std::atomic<int64_t>& clock_;
  server::Dice dice_;
  RideTimes rides_;
  const Habits habits_;
  game::PlayerData record_;
  std::set<std::string> known_;
  int knownParts_ = 0, boxes_ = 0;
  int played_ = 0;                // seconds
  std::set<std::string> ridden_;  // levels
  std::vector<game::StorylineData> sideStories_;
  Line story_{"PVE_STORY"}, sideStory_{"PVE_STORYLINE"};
};
