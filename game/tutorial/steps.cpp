/*
 * Works out which step a milestone leads to from the step where the player stands. StepAfter looks
 * the pair up in a table and, for finished races, also asks whether there have been enough of
 * them. It records nothing: the caller has to send the step that it gets.
 */
#include "game/tutorial/steps.h"

#include "game/data/player/player_data.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics/analytics_service.h"

namespace game {

namespace {

using enum FTUEProgress::Step;

struct Move {
  Milestone milestone;
  FTUEProgress::Step from, to;
};

// No pair of milestone and starting step occurs twice, so the first match is the only one. Keep it
// so when adding a row.
constexpr Move kMoves[] = {{Milestone::DuelWon, Race1, Race1Won},
                           {Milestone::DuelLost, Race1, Race1Lost},
                           {Milestone::DuelWon, Race2, Race2Won},
                           {Milestone::DuelLost, Race2, Race2Lost},
                           {Milestone::DuelWon, Race3, Race3Won},
                           {Milestone::DuelLost, Race3, Race3Lost},
                           {Milestone::LadderRaceBegun, PvpIntroStart, PvpRacing},
                           {Milestone::RaceFinished, PvpRacing, PvpIntroEnd},
                           {Milestone::RaceFinished, PersonalSeasonIntroPreStep, PersonalSeasonIntro},
                           {Milestone::SeasonOpened, PersonalSeasonIntroPreStep, PersonalSeasonIntro},
                           {Milestone::TeamJoined, TeamsPageVisited, TeamsJoined},
                           {Milestone::TeamJoined, TeamsNotJoined, TeamsJoined}};

bool HasRacedEnough(const PlayerData& player) {
  const int needed = AnalyticsService::GetVariable<int>("PVP_RACES_BEFORE_REP_FTUE");
  const int finished = player.statistics.gameplay.racesFinished;
  // With 3 races needed, the third is enough here. The later move to the season's intro takes a
  // fourth, and the flag must be off.
  if (player.FtueProgress() == PvpRacing) return finished >= needed;
  return finished > needed && !Flags::IsFlagEnabled(Flags::FTUEUnlimitedRacesBeforeSeason);
}

}  // namespace

int StepAfter(Milestone milestone) {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return Undefined;
  for (const Move& move : kMoves)
    if (move.milestone == milestone && move.from == player->FtueProgress())
      return milestone != Milestone::RaceFinished || HasRacedEnough(*player) ? move.to : Undefined;
  return Undefined;
}

}  // namespace game
