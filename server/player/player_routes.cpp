#include "server/player/player_routes.h"

#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player_card.h"
#include "game/data/region_data.h"
#include "game/data/registration.h"
#include "game/data/tables.h"
#include "server/races/race_rewards.h"
#include "server/riders/ghosts.h"
#include "server/storage/account.h"
#include "server/storage/database.h"

// The player's record, and the small changes that the game reports to it.
namespace server {

namespace {

Answer Load(Request& request) { return Json(request.account->player); }

Answer AgeCheck(Request&) { return Json(game::RegionData{"INT", 16}); }

// Another player's card, by his public id or by a recording of his. 404: there is nobody any more.
Answer Card(Request& request) {
  std::string publicId = request.Get("publicId"), ghostId = request.Get("ghostId");
  auto rows = request.database->Query(
      "SELECT account FROM players WHERE publicId = ? OR id = (SELECT player FROM servedGhosts WHERE id = ?)",
      publicId, ghostId);
  Account account;
  if (rows.Next() && engine::FromJson(rows.Text(0), account))
    return Json(game::PlayerCardData::CreateFrom(account.player));
  std::vector<game::OpponentData> riders = request.ghosts->ById({ghostId}, "");
  if (riders.empty()) throw Refusal(404, "no such player");
  game::PlayerCardData card;
  card.playerName = riders[0].playerName;
  card.characterCustomization = riders[0].characterCustomization;
  card.bikes[riders[0].bikeId].selectedSkin = riders[0].skinId;
  return Json(card);
}

// Lets a developer see how the game shows an error.
Answer TestError(Request&) { throw Refusal(400, "asked for"); }

Answer SetProfile(Request& request) {
  auto change = request.Body<game::Registration::PlayerProfileChangeRequest>();
  auto letters = std::ranges::count_if(change.name, [](unsigned char byte) { return (byte & 0xc0) != 0x80; });
  // Others read it on their screens, where "<" begins a tag.
  bool plain = change.name.find_first_of("<>\r\n\t") == std::string::npos;
  if (letters > 0 && letters <= game::DataConstants::PLAYER_NAME_MAX_CHARACTERS && plain)
    request.account->player.playerName = change.name;
  if (change.icon) request.account->player.icon = *change.icon;
  return {};
}

// What nobody owns can't be worn.
void KeepOwned(game::AvatarConstructInfo& worn, const game::PlayerData& player) {
  std::erase_if(worn.clothing, [&player](const std::string& id) {
    const game::ClothingData* item = game::ClothingData::Find(id);
    return !item || !game::Contains(player.unlocks, item->unlockGroup);
  });
}

Answer SetCharacter(Request& request) {
  auto character = request.Body<game::CharacterCustomizationData>();
  KeepOwned(character.male, request.account->player);
  KeepOwned(character.female, request.account->player);
  request.account->player.characterCustomization = character;
  return {};
}

Answer SetLanguage(Request& request) {
  request.account->player.language = request.Need("language");
  return {};
}

Answer SetTutorialStep(Request& request) {
  int& completed = request.account->player.ftueProgress.ftueStepCompleted;
  int step = request.Number("stepCompleted");
  if (step > completed || request.Get("overrideStep") == "true") completed = step;
  return {};
}

Answer ReportGameEvent(Request& request) {
  const auto* condition = game::DataContext::Current().tables->gameFlags->Find(request.Get("condition"));
  if (!condition) return {};
  std::vector<std::string>& flags = request.account->player.gameFlags;
  for (const auto& [flag, on] : condition->unlocks) {
    std::erase(flags, flag);
    if (on) flags.push_back(flag);
  }
  return {};
}

Answer ClearAlerts(Request& request) {
  for (const std::string& ordinal : request.All("ordinals"))
    std::erase_if(request.account->player.alerts,
                  [&ordinal](const game::Alert& alert) { return std::to_string(alert.ordinal) == ordinal; });
  return {};
}

Answer SetSocialIds(Request& request) {
  request.account->player.socialIds = request.Body<engine::OrderedMap<std::string, std::string>>();
  return {};
}

Answer SetMatchmakingGroup(Request& request) {
  request.account->matchmakingGroup = request.Get("groupId");
  return {};
}

Answer SetTrick(Request& request) {
  request.account->player.selectedTrick = request.Get("selectedTrick");
  return {};
}

Answer SetVictoryAnimation(Request& request) {
  game::VictoryAnimationTrack& track = request.account->player.victoryAnimationTrack;
  std::string id = request.Get("selectedVictoryAnimation");
  if (id.empty() || game::Contains(track.unlockedAnimations, id)) track.selectedAnimation = id;
  return {};
}

Answer SetTrailEffect(Request& request) {
  game::TrailEffectTrack& track = request.account->player.trailEffectTrack;
  std::string id = request.Get("selectedTrailEffect");
  if (id.empty() || game::Contains(track.unlockedEffects, id)) track.selectedEffect = id;
  return {};
}

// Grants for developers; each answers with the whole record.
Answer GrantCurrencies(Request& request) {
  for (const char* key : {"SOFT_CURRENCY", "HARD_CURRENCY", "TOKEN_STORE_CURRENCY"})
    request.account->player.AdjustCurrency(key, 10000);
  return Load(request);
}

Answer GrantTechPoints(Request& request) {
  for (const game::TechTreeData& tree : *game::DataContext::Current().tables->techTrees)
    request.account->player.AdjustTechPoints(tree.id, 1000);
  return Load(request);
}

Answer GrantReputation(Request& request) {
  constexpr int kMost = 100000;
  int held = request.account->player.GetPlayerReputation();
  GainReputation(*request.account, std::clamp(request.Number("change"), -held, kMost));
  return Load(request);
}

Answer GrantMentors(Request& request) {
  for (const game::MentorData& mentor : game::DataContext::Current().tables->mentors->mentors)
    request.account->player.AdjustMentorTokenCount(mentor.id, 10);
  return Load(request);
}

Answer ResetTutorial(Request& request) {
  request.account->player.ftueProgress = {};
  return Load(request);
}

Answer ResetAll(Request& request) {
  const game::PlayerData& player = request.account->player;
  *request.account = NewAccount(request.playerId, player.publicId, request.now);
  return {};
}

}  // namespace

std::vector<Route> PlayerRoutes() {
  return {{"GET", "/api/game/data", Load},
          {"GET", "/api/game/card", Card},
          {"GET", "/ageCheck", AgeCheck},
          {"GET", "/error/test", TestError},
          {"POST", "/api/game/player", SetProfile},
          {"POST", "/api/game/characterCustomization", SetCharacter},
          {"POST", "/api/game/player/language", SetLanguage},
          {"POST", "/api/tutorial/ftue", SetTutorialStep},
          {"POST", "/api/gameFlags", ReportGameEvent},
          {"POST", "/api/alerts/clear", ClearAlerts},
          {"POST", "/api/game/socials", SetSocialIds},
          {"POST", "/api/game/matchmaking", SetMatchmakingGroup},
          {"POST", "/api/game/tricks", SetTrick},
          {"POST", "/api/game/victoryAnimation", SetVictoryAnimation},
          {"POST", "/api/game/trailEffect", SetTrailEffect},
          {"POST", "/api/dev/shop/currencies", GrantCurrencies, true},
          {"POST", "/api/dev/shop/techpoints", GrantTechPoints, true},
          {"POST", "/api/dev/shop/reputation", GrantReputation, true},
          {"POST", "/api/dev/shop/mentors", GrantMentors, true},
          {"POST", "/api/dev/reset/ftue", ResetTutorial, true},
          {"POST", "/api/dev/resetAll", ResetAll, true}};
}

}  // namespace server
