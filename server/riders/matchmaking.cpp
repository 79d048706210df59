#include "server/riders/matchmaking.h"

#include <algorithm>
#include <cmath>

#include "game/data/bike_skins.h"
#include "game/data/find.h"
#include "game/data/level_data.h"
#include "server/calendar/dice.h"
#include "server/riders/ghosts.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"

namespace server {

namespace {

using game::OpponentData;
using Group = game::ClothingData::ClothingGroup;

// The tutorial's levels are ridden on its own terms, and say nothing about form.
bool CountsForForm(const std::string& scene) {
  const game::LevelData* level = game::LevelData::FindLevelByScene(scene);
  return level && level->inRandomPool;
}

// The favourite is a little more often ahead of the player's usual ride than behind it; the others follow him
// within sight. All as shares of the time.
std::vector<float> FieldTimes(Dice& dice, float usual, int count) {
  constexpr double kFavouriteFrom = -0.021, kFavouriteTo = 0.017, kLeastGap = 0.006, kMostGap = 0.024;
  std::vector<float> times;
  double behind = std::lerp(kFavouriteFrom, kFavouriteTo, dice.Fraction());
  for (int place = 0; place < count; ++place) {
    times.push_back(usual * static_cast<float>(1 + behind));
    behind += std::lerp(kLeastGap, kMostGap, dice.Fraction());
  }
  return times;
}

// What tells riders apart from afar.
struct Colours {
  const game::ClothingData *jersey = nullptr, *helmet = nullptr;
  std::string paint;

  Colours(const game::CharacterCustomizationData& look, std::string skinId) : paint(std::move(skinId)) {
    auto gender = game::ClothingData::DeserializeGender(look.selectedGender);
    jersey = look.FindWornClothingItem(Group::Top, gender);
    if (!jersey) jersey = look.FindWornClothingItem(Group::Outfit, gender);
    helmet = look.FindWornClothingItem(Group::Helmet, gender);
  }
  int Likeness(const Colours& other) const {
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
    taken_.emplace_back(opponent->characterCustomization, opponent->skinId);
    form_.NoteOpponent(opponent->publicId);
    return opponent;
  }

 private:
  std::optional<OpponentData> RealPlayer(float time) const {
    constexpr float kNear = 0.03f;  // of the time
    for (OpponentData& other : request_.ghosts->OfOtherPlayers(
             request_.playerId, level_, static_cast<int>(time), static_cast<int>(time * kNear))) {
      const game::BikeData* bike = game::BikeData::Find(other.bikeId);
      if (bike && std::abs(bike->tier - mount_.tier) <= 1 && !game::Contains(form_.met, other.publicId))
        return std::move(other);
    }
    return {};
  }

  std::optional<OpponentData> MadeUpRider(float time) {
    constexpr double kJustMet = 1000, kWhim = 2;
    const Rider* best = nullptr;
    double least = 0;
    for (const Rider& rider : Riders::Of(request_).All()) {
      if (rider.tier != std::max(mount_.tier, 1)) continue;
      // The time should be one that he could have ridden.
      double misfit = std::abs(course_.Skill(time, rider.power) - rider.skill) + kWhim * dice_.Fraction();
      if (game::Contains(form_.met, rider.publicId)) misfit += kJustMet;
      const Colours colours(rider.look, rider.skinId);
      for (const Colours& other : taken_) misfit += colours.Likeness(other);
      if (best && misfit >= least) continue;
      best = &rider;
      least = misfit;
    }
    if (!best) return {};
    return request_.ghosts->Ride(*best, level_, course_.Recordable(time));
  }

  Request& request_;
  const std::string& level_;
  const Mount& mount_;
  const Course& course_;
  Dice& dice_;
  Form& form_ = request_.account->State<Form>();
  std::vector<Colours> taken_;  // by the player and the opponents so far
};

}  // namespace

std::vector<OpponentData> DrawField(Request& request, const std::string& level, const Mount& mount,
                                    int count) {
  const Course* course = request.ghosts->FindCourse(level);
  if (!course) return {};
  Form& form = request.account->State<Form>();
  Dice dice(request.worldSeed, "field", request.playerId, form.fields++);
  const float usual = (CountsForForm(level) ? form : Form()).FieldTime(*course, mount);

  // Somebody at either end of what is recorded still meets a field, not three riders abreast.
  constexpr float kRoomAhead = 0.98f, kRoomBehind = 1.06f;
  const float ahead = static_cast<float>(course->Recordable(usual * kRoomAhead)) / kRoomAhead;
  const float middle = static_cast<float>(course->Recordable(ahead * kRoomBehind)) / kRoomBehind;

  Draw draw(request, level, mount, *course, dice);
  std::vector<OpponentData> field;
  for (float time : FieldTimes(dice, middle, count))
    if (std::optional<OpponentData> opponent = draw.Next(time)) field.push_back(std::move(*opponent));
  return field;
}

void NoteResult(Request& request, const std::string& level, const Mount& mount, int time) {
  const Course* course = request.ghosts->FindCourse(level);
  if (course && CountsForForm(level)) request.account->State<Form>().NoteResult(*course, mount, time);
}

}  // namespace server
