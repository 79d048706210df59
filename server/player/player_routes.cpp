/*
 * Reads and changes the player record that hangs on request.account. A handler checks the input
 * first and assigns afterwards, so a refused request leaves the record as it was. None of them
 * stores the account itself; they change the object in place, and Load sends that same object as
 * JSON. Choices that the game merely got wrong, such as an unknown icon or clothes he doesn't own,
 * are dropped without an error, while a bad name, language or locked item is refused.
 */
#include "server/player/player_routes.h"

#include <algorithm>
#include <utility>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/language.h"
#include "game/data/player/names.h"
#include "game/data/player/region_data.h"
#include "game/data/player/registration.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"
#include "server/lines/lines.h"
#include "server/storage/account.h"

// The player's record, and the small changes that the game reports to it.
namespace server {

namespace {

Answer Load(Request& request) { return Json(request.account->player); }

// The same answer for everybody: nothing of the request goes into it.
Answer AgeCheck(Request&) { return Json(game::RegionData{"INT", 16}); }

// Lets a developer see how the game shows an error.
Answer TestError(Request&) { throw Refusal(400, "asked for"); }

// Icon and rider are sent on to other players, so they hold nothing but what the game offers.
bool IsOffered(const game::PlayerIcon& icon) {
  // The sprite has to exist, but a colour may have an empty key, which stands for no choice.
  // Either palette will do for both colours, so a background colour is accepted in the foreground.
  const game::ProfileDatabase& offered = game::DataManager::PlayerProfileDatabase();
  auto inPalette = [&offered](const game::ColorData& color) {
    return color.key.empty() || game::FindById(offered.foregroundColors, color.key) ||
           game::FindById(offered.backgroundColors, color.key);
  };
  return game::FindById(offered.sprites, icon.id) && inPalette(icon.foregroundColor) &&
         inPalette(icon.backgroundColor);
}

Answer SetProfile(Request& request) {
  auto change = request.Body<game::Registration::PlayerProfileChangeRequest>();
  // A reference, so what is assigned below lands in the account itself.
  game::PlayerData& player = request.account->player;
  // A new icon comes with the old name, which may be from before today's rules.
  if (change.name != player.playerName && !game::IsValidName(change.name, game::PLAYER_NAME_MAX_CHARACTERS))
    throw Refusal(400, "nobody can have this name");
  player.playerName = change.name;
  // There may be no lines, and then the record alone gets the new name.
  if (request.lines) request.lines->Rename(request.playerId, change.name);
  // An icon that isn't offered is left out silently: the old one stays, the name is changed all
  // the same and the game gets a normal answer.
  if (change.icon && IsOffered(*change.icon)) player.icon = *change.icon;
  return {};
}

// What he doesn't own can't be worn, nor two pieces of a kind.
void KeepOwned(game::AvatarConstructInfo& worn) {
  // The exchange empties the list and hands the old one to the loop, so that ChangeClothingItem
  // can build the outfit anew without changing what is being walked through. A piece that isn't
  // owned is simply not put back.
  for (const std::string& id : std::exchange(worn.clothing, {})) {
    const game::ClothingData* item = game::ClothingData::Find(id);
    if (game::IsClothingOwned(item)) worn.ChangeClothingItem(item);
  }
  // Brings the number into the range of the skin tones: -3 becomes 0, and SKIN_TONE_COUNT becomes
  // SKIN_TONE_COUNT - 1.
  worn.skinTone = std::clamp(worn.skinTone, 0, game::SKIN_TONE_COUNT - 1);
}

Answer SetCharacter(Request& request) {
  auto character = request.Body<game::CharacterCustomizationData>();
  // An unreadable gender falls back to the stored one instead of failing the whole request. This
  // has to happen before the stored customization is overwritten below.
  if (game::ClothingData::DeserializeGender(character.selectedGender) ==
      game::ClothingData::Gender::Undefined)
    character.selectedGender = request.account->player.characterCustomization.selectedGender;
  // Both figures are cleaned, not just the selected one, because both are stored.
  KeepOwned(character.male);
  KeepOwned(character.female);
  request.account->player.characterCustomization = character;
  return {};
}

Answer SetLanguage(Request& request) {
  std::string code = request.Need("language");
  // The code has to survive the way through game::Language and back. One that Deserialize turns
  // into a language with another code is refused, so the record holds only the spelling that
  // Serialize gives.
  if (game::Language::Serialize(game::Language::Deserialize(code)) != code)
    throw Refusal(400, "the game doesn't speak this language");
  request.account->player.language = code;
  return {};
}

// A tutorial that was interrupted goes back to a restart point. One that is over stays over, or its presents
// could be fetched afterwards.
Answer SetTutorialStep(Request& request) {
  int& completed = request.account->player.ftueProgress.ftueStepCompleted;
  int step = request.Number("stepCompleted");
  // With 5 completed and the tutorial not yet at Done, a report of 3 sets it back to 3. From Done
  // on the same report changes nothing, though it still gets a normal answer; only a higher step
  // counts then.
  if (step > completed || completed < game::FTUEProgress::Done) completed = step;
  return {};
}

Answer ReportGameEvent(Request& request) {
  // The flags go to the calls of the current DataContext; this handler doesn't touch
  // request.account.
  game::DataContext::Current().calls->SetLocalFlags(request.Get("condition"));
  return {};
}

// Ordinals are compared as text, so nothing has to be parsed: "7" removes the alert 7, while "07"
// or an ordinal that is already gone removes nothing.
Answer ClearAlerts(Request& request) {
  for (const std::string& ordinal : request.All("ordinals"))
    std::erase_if(request.account->player.alerts,
                  [&ordinal](const game::Alert& alert) { return std::to_string(alert.ordinal) == ordinal; });
  return {};
}

Answer SetSocialIds(Request& request) {
  // Replaces the whole map. An id that the game leaves out is gone afterwards.
  request.account->player.socialIds = request.Body<engine::OrderedMap<std::string, std::string>>();
  return {};
}

// The game reports the group of an experiment. Here everybody meets everybody.
Answer SetMatchmakingGroup(Request&) { return {}; }

Answer SetTrick(Request& request) {
  game::PlayerData& player = request.account->player;
  std::string id = request.Get("selectedTrick");
  // An empty id takes the choice back and needs no check. Any other has to be among the tricks
  // that this player has unlocked.
  if (!id.empty() && !game::Contains(player.GetUnlockedTricks(), id))
    throw Refusal(409, "the trick is locked");
  player.selectedTrick = id;
  return {};
}

Answer SetVictoryAnimation(Request& request) {
  game::VictoryAnimationTrack& track = request.account->player.victoryAnimationTrack;
  std::string id = request.Get("selectedVictoryAnimation");
  // As with the tricks, empty means no choice and passes unchecked.
  if (!id.empty() && !game::IsAnimationOwned(id)) throw Refusal(409, "the victory animation is locked");
  track.selectedAnimation = id;
  return {};
}

Answer SetTrailEffect(Request& request) {
  game::TrailEffectTrack& track = request.account->player.trailEffectTrack;
  std::string id = request.Get("selectedTrailEffect");
  // The same rule once more; the old effect stays selected when the new one is refused.
  if (!id.empty() && !game::IsEffectOwned(id)) throw Refusal(409, "the trail effect is locked");
  track.selectedEffect = id;
  return {};
}

}  // namespace

std::vector<Route> PlayerRoutes() {
  // No caller is named in these routes, so each gets the default of Route.
  return {{"GET", "/api/game/data", Load},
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
          {"POST", "/api/game/trailEffect", SetTrailEffect}};
}

}  // namespace server
