/*
 * Picks the opponents of a race and learns from its result. DrawField gets the times to aim at
 * from the player's Form, or a close field around a careless rider's time in the tutorial, and
 * Draw then finds somebody for each: a real player if one fits, otherwise a made-up rider. Form is
 * the state that they share: a draw counts the field and notes whom the player meets, and
 * NoteResult changes the times of later fields.
 */
#include "server/riders/matchmaking.h"

#include <algorithm>
#include <cmath>

#include "game/data/bikes/bike_skins.h"
#include "game/data/find.h"
#include "game/data/races/level_data.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "server/calendar/dice.h"
#include "server/riders/ghosts.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"

namespace server {

namespace {

using game::OpponentData;
using Group = game::ClothingData::ClothingGroup;

// The tutorial's levels are ridden on its own terms.
bool CountsForForm(const std::string& scene) {
  const game::LevelData* level = game::LevelData::FindLevelByScene(scene);
  return level && level->inRandomPool;
}

// What tells riders apart from afar.
struct Colours {
  const game::ClothingData *jersey = nullptr, *helmet = nullptr;
  std::string paint;

  Colours(const game::CharacterCustomizationData& look, std::string skinId) : paint(std::move(skinId)) {
    auto gender = game::ClothingData::DeserializeGender(look.selectedGender);
    jersey = look.FindWornClothingItem(Group::Top, gender);
    // Without a top it is the outfit that one sees.
    if (!jersey || IsNothing(*jersey, gender)) jersey = look.FindWornClothingItem(Group::Outfit, gender);
    helmet = look.FindWornClothingItem(Group::Helmet, gender);
  }
  int Likeness(const Colours& other) const {
    // The points add to the misfit in MadeUpRider, where a step of skill counts 1. The same jersey
    // weighs more than paint and helmet together, 12 against 5. Two riders without a helmet count
    // as alike.
    return 12 * (jersey == other.jersey) + 3 * (paint == other.paint) + 2 * (helmet == other.helmet);
  }
};

// Fills the places of one race.
class Draw {
 public:
  Draw(Request& request, const std::string& level, const Mount& mount, const Course& course, Dice& dice)
      : request_(request), level_(level), mount_(mount), course_(course), dice_(dice) {
    const game::PlayerData& player = request.account->player;
    const game::BikeSkinData* skin = player.GetSelectedSkin(player.RecentBike());
    taken_.emplace_back(player.characterCustomization, skin ? skin->id : "");
  }

  std::optional<OpponentData> Next(float time) {
    std::optional<OpponentData> opponent = RealPlayer(time);
    if (!opponent) opponent = MadeUpRider(time);
    if (!opponent) return {};
    // Noted before the next place is filled, so that later opponents look different and nobody is
    // picked twice while others are left.
    taken_.emplace_back(opponent->characterCustomization, opponent->skinId);
    form_.NoteOpponent(opponent->publicId);
    return opponent;
  }

 private:
  std::optional<OpponentData> RealPlayer(float time) const {
    constexpr float kNear = 0.03f;  // of the time
    // For 60000 ms it looks about 1800 ms to either side. The closest come first, so the first one
    // who passes is taken.
    for (OpponentData& other : request_.ghosts->OfOtherPlayers(
             request_.playerId, level_, static_cast<int>(time), static_cast<int>(time * kNear))) {
      const game::BikeData* bike = game::BikeData::Find(other.bikeId);
      // Find comes last, as it loads and checks the recording; when that is damaged, the next
      // player gets his chance.
      if (bike && std::abs(bike->tier - mount_.tier) <= 1 && !game::Contains(form_.met, other.publicId))
        if (auto ride = request_.ghosts->Find(other.ghostId, Riders::Of(request_))) return ride;
    }
    return {};
  }

  std::optional<OpponentData> MadeUpRider(float time) {
    // Whim lets riders whose skills differ by less than two steps change places. Having just met
    // somebody outweighs all else, yet doesn't rule him out: when all of the tier have been met,
    // there is still an opponent.
    constexpr double kJustMet = 1000, kWhim = 2;
    const Rider* best = nullptr;
    double least = 0;
    for (const Rider& rider : Riders::Of(request_).All()) {
      // A bike of tier 0 meets riders of tier 1.
      if (rider.tier != std::max(mount_.tier, 1)) continue;
      // The time should be one that he could have ridden.
      double misfit = std::abs(course_.Skill(time, rider.power) - rider.skill) + kWhim * dice_.Fraction();
      if (game::Contains(form_.met, rider.publicId)) misfit += kJustMet;
      // Likeness only adds to the misfit, so he can't win any more and his clothes needn't be
      // looked up.
      if (best && misfit >= least) continue;  // whatever he wears
      const Colours colours(rider.look, rider.skinId);
      for (const Colours& other : taken_) misfit += colours.Likeness(other);
      if (best && misfit >= least) continue;
      best = &rider;
      least = misfit;
    }
    if (!best) return {};
    // Ride throws for a time without a recording, hence the nearest one that has it.
    return request_.ghosts->Ride(*best, level_, course_.Recordable(time));
  }

  Request& request_;
  const std::string& level_;
  const Mount& mount_;
  const Course& course_;
  Dice& dice_;
  // Must stay below request_: members are initialised in the order of their declaration.
  Form& form_ = request_.account->State<Form>();
  std::vector<Colours> taken_;  // by the player and the opponents so far
};

}  // namespace

std::vector<OpponentData> DrawField(Request& request, const std::string& level, const Mount& mount,
                                    int count) {
  const Course* course = request.ghosts->FindCourse(level);
  if (!course) return {};
  Form& form = request.account->State<Form>();
  // The count gives each field of a player its own dice; without it he would get the same throws
  // again.
  Dice dice(request.worldSeed, "field", request.playerId, form.fields++);
  const std::vector<float> times =
      CountsForForm(level) ? form.FieldTimes(dice, *course, mount, count)
                           : CloseField(dice, *course, course->Time(Course::kCareless, mount.power), count);

  Draw draw(request, level, mount, *course, dice);
  std::vector<OpponentData> field;
  for (float time : times)
    if (std::optional<OpponentData> opponent = draw.Next(time)) field.push_back(std::move(*opponent));
  return field;
}

void NoteResult(Request& request, const std::string& level, const Mount& mount, int time) {
  const Course* course = request.ghosts->FindCourse(level);
  if (!course) return;
  Form& form = request.account->State<Form>();
  // A lesson leaves the remembered races alone. It sets the skill that FieldTime falls back on
  // until there is a race to go by.
  CountsForForm(level) ? form.NoteResult(*course, mount, time) : form.NoteLesson(*course, time);
}

}  // namespace server
