/*
 * Fills the card of the opponent who waits at the start. Both setters take portrait and name from
 * SetCharacter, then write bike and power, and end in Show. SetPvEInfo may work the power out from
 * the player's data, while SetChallengeInfo gets it ready-made.
 */
#include "game/widgets/missions/race_opponent_info.h"

#include "engine/render/pictures/texture.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/goals/story.h"
#include "game/data/player/player_data.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(RaceOpponentInfo);

void RaceOpponentInfo::OnCreated() {
  if (!visible) Hide();
}

void RaceOpponentInfo::SetCharacter(const std::string& id) {
  const NPCCharacter character = NPCCharacter::FindCharacter(id);
  const std::string name = character.LocalizedName(), picture = character.Sprite(PortraitType::Small);
  Write(opponentName, name.empty() ? "NO NAME SET" : name);
  if (auto* image = dynamic_cast<Image*>(opponentImage.Get())) image->sprite = picture;
  if (auto* image = dynamic_cast<RawImage*>(opponentImage.Get())) image->Show(Texture::Load(picture));
}

void RaceOpponentInfo::SetPvEInfo(const PvEOpponent* opponent) {
  if (!opponent) return;
  SetCharacter(opponent->characterId);
  const PlayerData* player = DataContext::Current().player;
  const PvEBike& own = opponent->bike;
  // Without a player or a known bike the former power and bike name stay, yet the card is still
  // shown with the new character.
  if (const BikeData* bike = BikeData::Find(own.id); bike && player) {
    // An override above 0 wins: 450 is written as 450, while 0 leaves the power to the player's
    // data and the opponent's upgrades.
    int power = own.bikePowerOverride > 0 ? own.bikePowerOverride : player->GetBikePower(bike, own.upgrades);
    Write(powerText, std::to_string(power));
    Write(bikeName, bike->LocalizedNameWithNoBr());
  }
  Show();
}

void RaceOpponentInfo::SetChallengeInfo(const std::string& hostId, const std::string& bikeId, int bikePower) {
  SetCharacter(hostId);
  Write(powerText, std::to_string(bikePower));
  if (const BikeData* bike = BikeData::Find(bikeId)) Write(bikeName, bike->LocalizedNameWithNoBr());
  Show();
}

void RaceOpponentInfo::SetVisible(bool shown) {
  visible = shown;
  if (opponentImage) opponentImage->SetEnabled(shown);
  if (opponentName) opponentName->SetEnabled(shown);
  if (opponentHeader) opponentHeader->SetActive(shown);
  // Comes with every Show, also when the card was visible already.
  if (shown && animator) animator->Rebind();
}

}  // namespace game
