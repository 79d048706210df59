/*
 * Makes the record of a new player and keeps parts of an existing one in order: his alerts, the
 * rewards he has reached, and the states that subjects store with him. A state lies in the account
 * as JSON until State() first asks for it; Open then reads it, and the subject works on the open
 * record. PackStates must run before the account is stored, or changes to open records are lost.
 */
#include "server/storage/account.h"

#include "engine/core/json.h"
#include "engine/math/numbers.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/tables.h"
#include "server/storage/account_upgrades.h"

namespace server {

namespace {
constexpr int kFuelCapacity = 10;
constexpr int kFuelSeconds = 180;  // a unit

// Riders go by a nickname until they choose one: "DustyFox42". At most 15 letters.
std::string Nickname(const std::string& publicId) {
  static constexpr const char* kManners[] = {"Dusty", "Muddy", "Rapid", "Lucky",
                                             "Wild",  "Sandy", "Turbo", "Brave"};
  static constexpr const char* kAnimals[] = {"Fox",   "Hare",   "Lynx", "Otter",
                                             "Raven", "Badger", "Wasp", "Puma"};
  // The remainder by 8 picks the first word, the next three bits the second, and the rest a number
  // from 10 to 99. A hash of 1000 gives 0, 5 and 25: "DustyBadger25". Both lists must keep eight
  // entries, and the longest name has 13 letters. Two players can get the same one.
  uint32_t hash = engine::HashName(publicId.data(), publicId.size());
  return std::string(kManners[hash % 8]) + kAnimals[hash / 8 % 8] + std::to_string(hash / 64 % 90 + 10);
}

// Rows with a league are never only a present. Moves that he has learnt in the tutorial are no prize. Clothes
// and trails count only behind him: he has collected them where the row stood in an earlier game. What he has
// bought since comes as its worth.
bool HasAlready(const game::PlayerData& player, const game::RewardTrackItemBase& row, bool behind) {
  using Goal = game::RewardTrackItemBase::GoalType;
  if (row.subItem) return false;
  auto has = [&player](const char* flag) { return game::Contains(player.gameFlags, flag); };
  if (row.Goal() == Goal::UnlockDaily) return has("EnterDailyChallenges");
  if (row.Goal() == Goal::UnlockScrub) return has("ScrubTutorial") || has("ScrubLessonComplete");
  if (row.Goal() == Goal::UnlockTrick) return has("TrickTutorial") || has("TrickLessonComplete");
  if (!behind) return false;
  return (row.Goal() == Goal::UnlockClothing &&
          game::IsClothingOwned(game::ClothingData::Find(row.parameter))) ||
         (row.Goal() == Goal::UnlockTrailEffect && game::IsEffectOwned(row.parameter));
}
}  // namespace

game::Alert Account::AddAlert(const std::string& category, const std::string& id) {
  // Counted up before use, so the first alert is 1. The count is stored with the account, so a
  // later session goes on from there.
  game::Alert alert{++lastAlert, id, category};
  player.AddAlerts({alert});
  return alert;
}

// Sorts each collectable row that he has reached into claimed or unclaimed, and skips those
// already in either, so a second call adds nothing. Coming from 300 to 500, he finds clothes that
// he owns claimed at 200, but waiting at 400. Claimed scores without a row stay, and account
// upgrades look for such old scores.
void Account::OfferReachedRewards(int before) {
  game::ReputationTrack& track = player.reputationTrack;
  const auto& rows = game::DataContext::Current().tables->reputationTrack->rewardTrackItems;
  std::erase_if(track.unclaimed, [&rows](int score) {  // its prize has moved to another row
    return !game::RewardTrackItemBase::FindItem(rows, score);
  });
  for (const game::RewardTrackItemBase& item : rows) {
    // Relies on rows in rising order of score: one out of place would hide those behind it.
    if (item.score > track.playerReputation) break;
    if (!item.Collectable() || game::Contains(track.claimed, item.score) ||
        game::Contains(track.unclaimed, item.score))
      continue;
    (HasAlready(player, item, item.score <= before) ? track.claimed : track.unclaimed).push_back(item.score);
  }
}

Account::OpenState Account::Open(std::string_view name, const engine::Type& type,
                                 std::shared_ptr<void> record) const {
  const std::string* text = states.Find(name);
  std::string error;
  // A text that can't be read stops here. Going on with a default record would let PackStates
  // write it over the player's data.
  if (text && !engine::FromJson(std::string_view(*text), type, record.get(), &error))
    throw std::runtime_error("player " + player.id + ": " + std::string(name) + ": " + error);
  return {&type, std::move(record)};
}

void Account::PackStates() {
  // A record that was opened is written even if nobody changed it; one that wasn't keeps its text
  // as it is.
  for (const auto& [name, state] : openStates)
    if (state.record) states[std::string(name)] = engine::ToJson(*state.type, state.record.get());
}

Account NewAccount(int64_t id, const std::string& publicId, int64_t now) {
  const game::Tables& tables = *game::DataContext::Current().tables;
  Account account;
  // Being at the newest version, it goes through no upgrade step. What a step gives to old players
  // and new ones need too, like the first cosmetics, has to be set here as well.
  account.version = AccountVersion();
  game::PlayerData& player = account.player;
  player.id = std::to_string(id);
  player.publicId = publicId;
  player.playerName = Nickname(publicId);
  player.icon = {"HELMET", {246, 243, 236, "CHALK"}, {243, 86, 11, "EMBER"}};
  player.dateJoined = now;
  player.currencies = {
      {game::KEY_CURRENCY_SOFT, 250}, {game::KEY_CURRENCY_HARD, 30}, {game::KEY_CURRENCY_STORE_TOKENS, 0}};
  player.fuel = {kFuelCapacity, 0, kFuelCapacity, kFuelSeconds};

  player.unlocks = {"START"};
  player.characterCustomization.selectedGender = "male";
  if (const game::ClothingSet* outfit = game::ClothingData::FindFTUESet(tables.clothing->defaultOutfit))
    player.characterCustomization.male = player.characterCustomization.female = {outfit->clothing, 2};
  player.victoryAnimationTrack.unlockedAnimations.assign(std::begin(kFirstVictoryAnimations),
                                                         std::end(kFirstVictoryAnimations));
  player.trailEffectTrack.unlockedEffects.assign(std::begin(kFirstTrailEffects),
                                                 std::end(kFirstTrailEffects));

  player.reputationTrack.league = "BRONZE_1";
  // Without a first mission in the tables the current one stays as declared; front() on an empty
  // list is undefined.
  if (!tables.pveRaces->acts.empty() && !tables.pveRaces->acts.front().missions.empty())
    player.story.currentMission = tables.pveRaces->acts.front().missions.front().id;
  return account;
}

}  // namespace server
