/*
 * Replays a recorded ride as an opponent. Initialize takes over the recording and dresses the
 * visual, and Launch sets the clock to zero. OnPhysicsStep then turns the clock into a snapshot,
 * and OnFrame smooths between the last two snapshots for the screen. Without a visual template the
 * ride runs all the same, only unseen.
 */
#include "game/race/ghost_player.h"

#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "game/data/bike_data.h"
#include "game/data/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/ghosts.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"

namespace game {

COMPONENT(GhostPlayer);

namespace {

constexpr float kCoastAfterFinish = 1;  // seconds

// The parts of a skin of this bike, or of the bike's own paint when the skin is none of its.
const AvatarAssembly* PartsOf(const BikeData& bike, std::string_view skinId) {
  // The result is null when the bike has no default skin either.
  const BikeSkinData* skin = BikeSkinData::Find(skinId);
  if (!skin || skin->bikeId != bike.id || skin->avatarAssembly.assemblyPoints.empty())
    skin = BikeSkinData::FindDefaultSkinForBike(&bike);
  return skin ? &skin->avatarAssembly : nullptr;
}

}  // namespace

void GhostPlayer::Initialize(GhostData ghost, std::shared_ptr<const OpponentData> opponent) {
  keyframes_ = std::move(ghost.keyframes);
  fps_ = ghost.fps;
  score_ = ghost.score;
  opponent_ = std::move(opponent);
  // The recording needs at least one keyframe, for front() here and for back() at the end of the
  // ride.
  current_ = last_ = keyframes_.front();
  if (!Resources::Find(visualTemplate + ".xml")) return;
  visual_ = Object::Instantiate(visualTemplate, &object()).Find<BikeVisual>();
  if (visual_) DressVisual();
}

// The event's opponent look comes first, then its bike override, then the opponent's own bike. The
// player's recent bike and its parts remain when none of these gives one.
void GhostPlayer::DressVisual() {
  const RaceEvent* race = RaceEvent::Current();
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  const AvatarAssembly* parts = player ? player->BikeAssembly() : nullptr;

  if (race && race->OpponentOverrideData) {
    const RaceEvent::OpponentOverride& look = *race->OpponentOverrideData;
    if (look.bikeData) {
      bike = look.bikeData;
      parts = PartsOf(*bike, look.bikeSkinId);
    }
    visual_->SetAvatarData(parts, &look.riderAssembly, look.gender, look.skinTone);
    visual_->Initialize(bike);
    return;
  }
  if (race && race->BikeOverride && race->BikeOverride->bikeData) {
    bike = race->BikeOverride->bikeData;
    parts = PartsOf(*bike, race->BikeOverride->skinId);
  } else if (const BikeData* own = BikeData::Find(opponent_->bikeId)) {
    bike = own;
    parts = PartsOf(*bike, opponent_->skinId);
  }
  const CharacterCustomizationData& look = opponent_->characterCustomization;
  ClothingData::Gender gender = ClothingData::DeserializeGender(look.selectedGender);
  // A gender that is neither of the two gets -1 as its skin tone.
  int skinTone = gender == ClothingData::Gender::Female ? look.female.skinTone
                 : gender == ClothingData::Gender::Male ? look.male.skinTone
                                                        : -1;
  AvatarAssembly rider = look.CreateAssembly(gender);
  visual_->SetAvatarData(parts, &rider, gender, skinTone);
  visual_->Initialize(bike);
}

void GhostPlayer::Launch() {
  running_ = true;
  finished_ = false;
  timer_ = finishTimer_ = 0;
  SetHidden(false);
}

void GhostPlayer::SetHidden(bool hidden) {
  if (visual_) visual_->SetHidden(hidden);
}

void GhostPlayer::OnPhysicsStep() {
  if (!running_) return;
  last_ = current_;
  auto last = static_cast<int>(keyframes_.size()) - 1;
  // At 10 keyframes a second and 0.25 seconds, place is 2.5: halfway between keyframes 2 and 3.
  float place = timer_ * static_cast<float>(fps_);
  int frame = static_cast<int>(place);
  if (frame < last) {
    current_ = BlendKeyframes(keyframes_[frame], keyframes_[frame + 1], place - static_cast<float>(frame));
  } else if (!finished_) {
    current_ = keyframes_.back();
    finished_ = true;
  } else {
    current_.physicsPosition += current_.linearVelocity * Time::fixedStep;
    finishTimer_ += Time::fixedStep;
    if (finishTimer_ > kCoastAfterFinish) running_ = false;
  }
  timer_ += Time::fixedStep;
}

void GhostPlayer::OnFrame() {
  if (!running_ || !visual_) return;
  BikeSnapshot shown = current_;
  // Only position and orientation are smoothed; the other values come from the latest physics
  // step.
  shown.physicsPosition = Lerp(last_.physicsPosition, current_.physicsPosition, Time::stepFraction);
  shown.physicsOrientation = Slerp(last_.physicsOrientation, current_.physicsOrientation, Time::stepFraction);
  visual_->UpdateVisualization(shown);
  if (finished_) visual_->FinishRace();
}

}  // namespace game
