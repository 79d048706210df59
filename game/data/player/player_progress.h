#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// Progress in the main story or in a storyline.
struct StoryProgress {
  FIELDS(StoryProgress, currentMission, lastCompletedMission, missionsCompleted, currentStoryline)
  std::string currentMission;
  std::string lastCompletedMission;  // equal to currentMission when nothing is left to race
  int missionsCompleted = 0;
  std::string currentStoryline;

  bool IsEmpty() const { return currentMission.empty() && lastCompletedMission.empty(); }
};

// The player's reputation and the rewards that hang on it, by their scores.
struct ReputationTrack {
  FIELDS(ReputationTrack, league, playerReputation, maxReputation, unclaimed, claimed)
  std::string league;
  int playerReputation = 0, maxReputation = 0;
  std::vector<int> unclaimed, claimed;

  void LocalClaimReward(int itemScore);
  void UpdateReputationTrack(const ReputationTrack& update);
};

// The tutorial step completed last.
struct FTUEProgress {
  FIELDS(FTUEProgress, ftueStepCompleted)
  int ftueStepCompleted = 0;

  enum Step {
    Undefined = -1,
    NotStarted = 0,
    Tos = 5,
    IdfaV2 = 8,
    InitialLogin = 9,
    FirstRide = 10,
    SelectBike = 20,
    Idfa = 25,
    Notifications = 30,
    Race1 = 40,
    Race1Lost = 50,
    Race1Won = 60,
    Race2 = 70,
    Race2Won = 80,
    Race2Lost = 90,
    BikeUpgrade1 = 100,
    BikeUpgrade2 = 110,
    Race3 = 120,
    Race3Lost = 130,
    Race3Won = 140,
    PvpIntroStart = 150,
    PvpRacing = 155,
    PvpIntroEnd = 160,
    RepTrackIntro = 170,
    RepTrackHelmetIntro = 172,
    RepTrackPostCollect = 174,
    RepTrackIntroFinal = 175,
    PersonalSeasonIntroPreStep = 178,
    PersonalSeasonIntro = 176,
    TeamsIntro = 180,
    TeamsIntroForced = 190,
    TeamsPageVisited = 200,
    TeamsNotJoined = 210,
    TeamsJoined = 220,
    TeamsFinal = 230,
    Store = 240,
    ScrubsFtue = 290,
    TricksFtue = 300,
    Cornering = 1210,
    Scrub = 1220,
    Trick = 1230,
    Done = 10000,
    Skipped = 11000
  };
};

}  // namespace game
