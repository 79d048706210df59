/*
 * Builds a player's list of season missions and moves their scores when a deed is reported. A
 * renewal composes the list from the previous one in a fixed order: repeated missions, finished
 * ones still to be collected, then new ones drawn for the day. The targets and rewards kept with a
 * mission are already scaled to the player's tier, while the rules for counting a deed are looked
 * up in the table by the mission's type each time.
 */
#include "server/season/missions.h"

#include <algorithm>

#include "game/data/amounts.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/growth.h"
#include "game/data/tables.h"
#include "server/calendar/dice.h"
#include "server/races/announced_race.h"
#include "server/requests/request.h"

namespace server {

namespace {

using game::MissionData;
using Kind = SeasonTable::Mission;

constexpr size_t kADay = 5;
constexpr size_t kMost = 10;  // a day's list, with what waits from the days before

// With `rank` set only the Rank upgrade is considered, without it only the four parts. One
// affordable next step on one available bike is enough.
bool CanImprove(const game::PlayerData& player, bool rank) {
  using enum game::UpgradeType;
  for (const game::BikeData* bike : player.AvailableBikes())
    for (game::UpgradeType type : {Engine, Tires, Suspension, Gearbox, Rank}) {
      const game::BikeUpgrade* next = player.GetNextUpgrade(bike, type);
      if ((type == Rank) == rank && next && player.CanAfford(next->FullPrice(), bike->id)) return true;
    }
  return false;
}

bool CanTeach(const game::PlayerData& player) {
  return std::ranges::any_of(player.mentors, [&player](const auto& mentor) {
    const auto& [id, track] = mentor;
    // The level check comes first, so the price is looked up by level only for a mentor that can
    // still rise.
    return player.CanLevelUpMentor(id, track.level) &&
           player.CanAfford(game::MentorData::Find(id)->levels[size_t(track.level)].levelUpCost);
  });
}

// False for missions that this player can't finish today.
bool SuitsPlayer(const Kind& kind) {
  // The player comes from the current data context and not from the request, so both must stand
  // for the same player when missions are renewed.
  const game::DataContext& context = game::DataContext::Current();
  const game::PlayerData& player = *context.player;
  if (!kind.needs.empty() && !context.IsFlagEnabled(kind.needs)) return false;
  if (kind.story && !player.GetCurrentMission()) return false;
  switch (kind.deed) {
    case Deed::Kind::PartUpgraded:
      return CanImprove(player, false);
    case Deed::Kind::RankRaised:
      return CanImprove(player, true);
    case Deed::Kind::MentorUpgraded:
      return CanTeach(player);
    default:
      return true;
  }
}

MissionData MissionOf(const Kind& kind, bool repeatable, int tier) {
  MissionData mission;
  mission.id = mission.type = kind.id;
  mission.name = "SEASON_MISSION_" + kind.id;
  mission.description = mission.name + "_TEXT";
  mission.icon = kind.icon;
  mission.repeatable = repeatable;
  const bool cash = kind.deed == Deed::Kind::CashEarned;  // better bikes bring more of it
  // Only a target in cash grows with the tier; the others are the table's number for everybody.
  mission.target = cash ? game::Grown(game::KEY_CURRENCY_SOFT, kind.target, tier) : kind.target;
  mission.rewards.rewardPoints = kind.points;
  for (const auto& [currency, amount] : kind.currencies)
    mission.rewards.currencies[currency] = game::Grown(currency, amount, tier);
  if (!kind.lootbox.empty()) mission.rewards.lootbox = game::LootboxData{kind.lootbox, kind.lootbox};
  return mission;
}

bool Counts(const Kind& kind, const Deed& deed) {
  return kind.deed == deed.kind &&
         (!kind.story || (deed.race && deed.race->race.Mode() == game::GameMode::PveStory));
}

}  // namespace

void RenewMissions(Request& request, const SeasonTable& table, int tier, game::SeasonTrack& track) {
  const std::vector<MissionData> before = std::exchange(track.missions, {});
  for (const Kind& kind : table.repeated) {
    // A repeated mission that is known keeps its score, and also the target and rewards it was
    // made with; the tier counts only when it is first made.
    const MissionData* known = game::FindById(before, kind.id);
    track.missions.push_back(known ? *known : MissionOf(kind, true, tier));
  }
  for (const MissionData& mission : before)
    if (!mission.repeatable && mission.IsCompleted() && !mission.claimed) track.missions.push_back(mission);

  std::vector<const Kind*> kinds;
  // Ids from the previous list are skipped, so no daily mission comes twice in a row or stands
  // beside its own uncollected copy.
  for (const Kind& kind : table.daily)
    if (SuitsPlayer(kind) && !game::FindById(before, kind.id)) kinds.push_back(&kind);
  Dice(request.worldSeed, "missions", request.playerId, request.now).Shuffle(kinds);
  const size_t waiting = track.missions.size() - table.repeated.size();
  // With 3 waiting there is room for 7, so up to 5 are drawn; with 8 waiting, 2. The inner min
  // turns 12 waiting into room for 0, where an unsigned subtraction would wrap to a huge number.
  kinds.resize(std::min({kinds.size(), kADay, kMost - std::min(waiting, kMost)}));
  for (const Kind* kind : kinds) track.missions.push_back(MissionOf(*kind, false, tier));

  // Grows by at least one even when two renewals fall on the same moment.
  track.missionGenerationTime = std::max(request.now, track.missionGenerationTime + 1);
  track.missionsDeadline = kDays.At(request.now).end;
}

bool Advance(const SeasonTable& table, const Deed& deed, std::vector<MissionData>& missions) {
  bool advanced = false;
  for (MissionData& mission : missions) {
    const Kind* kind = table.FindMission(mission.type);
    if (!kind || mission.claimed || mission.IsCompleted() || !Counts(*kind, deed)) continue;
    const int before = mission.score;
    // With a score of 60, a target of 100 and a deed of 70, a mission for one race goes to 70; one
    // that adds up reaches 130 and is cut to 100 below.
    const int reached = kind->inOneRace ? std::max(before, deed.amount) : game::Sum(before, deed.amount);
    mission.score = std::min(reached, mission.target);
    advanced |= mission.score != before;
  }
  return advanced;
}

}  // namespace server
