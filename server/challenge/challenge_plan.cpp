/*
 * Builds a day's challenge out of the plan: the host, then up to five tiers, each with a bike, a
 * level and its races against ghosts. The dice are keyed by world seed and day, not by player, so
 * who asks doesn't sway the rolls. Nothing is stored here; a caller that needs the challenge to
 * stay as it is must keep the copy.
 */
#include "server/challenge/challenge_plan.h"

#include <cmath>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/races/level_data.h"
#include "game/data/races/random_pool.h"
#include "game/data/tables.h"
#include "server/calendar/dice.h"
#include "server/races/race_results.h"
#include "server/riders/ghosts.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"

namespace server {

namespace {

constexpr int kTiers = 5;

// One that he owns, when he has any of that tier.
const game::BikeData* BikeOf(const game::PlayerData& player, int tier, Dice& dice) {
  std::vector<const game::BikeData*> bikes;
  for (const game::BikeData& bike : game::DataContext::Current().tables->bikes->bikes)
    if (bike.tier == tier && bike.TechTree()) bikes.push_back(&bike);
  if (bikes.empty()) return nullptr;
  // Shuffles before looking at what he owns, so that the dice take as many rolls for one player as
  // for another and later tiers don't shift.
  dice.Shuffle(bikes);
  auto owned =
      std::ranges::find_if(bikes, [&](const game::BikeData* bike) { return player.IsBikeAvailable(bike); });
  return owned == bikes.end() ? bikes.front() : *owned;
}

}  // namespace

std::string ChallengePlan::IdOf(const Period& day) { return "DAILY_" + std::to_string(day.number); }

const game::ChallengeBabbleData& ChallengePlan::LinesOf(const std::string& character) const {
  // Static, because a reference to it is returned. A host that is no longer in the plan gets empty
  // lines.
  static const game::ChallengeBabbleData silent;
  auto host = std::ranges::find(hosts, character, &Host::character);
  return host == hosts.end() ? silent : host->babble;
}

game::ChallengeData ChallengePlan::Of(Request& request, const Period& day) const {
  game::ChallengeData challenge;
  challenge.id = IdOf(day);
  challenge.endsAt = day.end;
  challenge.host = day.Pick(hosts).character;
  challenge.babble = LinesOf(challenge.host);
  challenge.progress.attemptsLeft = attempts;
  challenge.progress.attemptPurchasePrice = retryPrice;

  const game::PlayerData& player = request.account->player;
  Dice dice(request.worldSeed, "challenge", day.number);
  std::vector<const game::LevelData*> levels = game::RandomPool();
  // RideOfSkill is asked below only for scenes that have a course.
  std::erase_if(levels, [&](const auto* level) { return !request.ghosts->FindCourse(level->scene); });
  dice.Shuffle(levels);
  for (int number = 1; number <= kTiers; ++number) {
    const game::BikeData* bike = BikeOf(player, number, dice);
    // A tier without a bike is left out, and the others keep their numbers.
    if (!bike || levels.empty()) continue;
    // With 3 levels the tiers 1 to 5 take places 1, 2, 0, 1, 2, so levels repeat when there are
    // fewer than tiers.
    const game::LevelData& level = *levels[size_t(number) % levels.size()];
    game::ChallengeTier tier{bike->id, level.id, number};
    const float power = MountOf(request, Race{.bikeId = bike->id}).power;
    for (const Step& race : races) {
      game::ChallengeMission mission{static_cast<int>(tier.missions.size())};
      mission.ghostId = Riders::RideOfSkill(request, level.scene, race.skill, power);
      mission.bikePower = static_cast<int>(std::lround(race.power * float(player.GetBikePower(bike))));
      mission.lootboxVisual = race.box;
      // A step with 5 gold pays 15 in tier 3. Without gold the reward stays unset, which makes the
      // claim roll a box instead.
      if (race.gold > 0) mission.reward.emplace().currencies[game::KEY_CURRENCY_HARD] = race.gold * number;
      tier.missions.push_back(std::move(mission));
    }
    challenge.challengeTiers.push_back(std::move(tier));
  }
  return challenge;
}

}  // namespace server
