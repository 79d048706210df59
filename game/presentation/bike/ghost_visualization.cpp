/*
 * Works out, on each update, how opaque a ghost should be from its distance to the player and to
 * the other ghosts, and moves towards that value over time. The opacity then drives the materials,
 * contact shadow, beacons, dust and tire tracks. The ghosts know of each other through one static
 * list, which creation and destruction keep up to date. Once streaming is complete, the materials
 * take on the ghost look, without which the opacity would have nothing prepared to act on.
 */
#include "game/presentation/bike/ghost_visualization.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/bike/chassis.h"
#include "game/presentation/bike/surface_particles.h"
#include "game/presentation/bike/wheel_marks.h"
#include "game/presentation/ragdoll/ragdoll_controller.h"
#include "game/race/player_session.h"

namespace game {

COMPONENT(GhostVisualization);

namespace {

constexpr float kFaintest = 0.01f;   // opacity below which nothing is drawn
// Higher than the 0.5 at which a ghost behind the player settles, so dust comes only with an
// opacity near full.
constexpr float kRaisesDust = 0.6f;  // opacity

}  // namespace

void GhostVisualization::OnCreated() { activeVisualizations_.push_back(this); }

void GhostVisualization::OnDestroyed() {
  // The list holds plain pointers, which the other ghosts follow on each update, so none may
  // outlive its object.
  std::erase(activeVisualizations_, this);
  BikeVisualization::OnDestroyed();
}

void GhostVisualization::Initialize() {
  BikeVisualization::Initialize();
  DetailLevel detail = GraphicsDetailManager::CurrentDetailLevel();
  if (detail != DetailLevel::Low && detail != DetailLevel::MediumLow) return;
  for (const Ref<TireTrail>& trail : tireTrails_) trail->object().SetActive(false);
  tireTrails_.clear();
}

// It is drawn once without being seen, so that the race doesn't wait for its shaders when it first appears.
Routine GhostVisualization::task_OnStreamComplete() {
  for (const auto* renderers : {&Renderers(), &ragdollController_->Renderers()})
    for (const Ref<Renderer>& renderer : *renderers) {
      for (int part = 0; part < renderer->PartCount(); ++part) {
        Material& material = renderer->OwnMaterial(part);
        material.SetLook(ghostMaterial);
        material.Set("_Opacity", 0.0f);
      }
      renderer->shadows = ShadowCasting::Off;
    }
  // Goes to the base class because the override here ignores a request to show.
  BikeVisualization::SetHidden(false);
  // One frame passes with the renderers on and their opacity at 0; then ApplyOpacity hides or
  // shows them by the real value.
  co_await EndOfFrame();
  ApplyOpacity();
}

// A ghost that is shown fades in by itself.
void GhostVisualization::SetHidden(bool hidden) {
  if (!hidden) return;
  BikeVisualization::SetHidden(true);
  for (const Ref<Renderer>& beacon : beacons) beacon->SetEnabled(false);
}

float GhostVisualization::DistanceToPlayer() const {
  // Without a player the distance is 0, which TargetOpacity takes for a full overlap, so the ghost
  // stays unseen.
  return playerVisualization_ ? Distance(object().Position(), playerVisualization_->object().Position()) : 0;
}

bool GhostVisualization::BehindPlayer() const {
  const BikeVisualization* player = playerVisualization_.Get();
  return player &&
         Dot((object().Position() - player->object().Position()).Normalized(), player->Forward()) < 0;
}

float GhostVisualization::DistanceToNearestVisual() const {
  float nearest = DistanceToPlayer();
  for (const GhostVisualization* other : activeVisualizations_) {
    if (other == this) continue;
    float distance = Distance(object().Position(), other->object().Position());
    // Here 0 means that no distance has been found yet, as when there is no player; the first
    // other ghost then sets it.
    nearest = nearest == 0 ? distance : std::min(nearest, distance);
  }
  return nearest;
}

// Of the ghosts ahead, the nearest one is always seen.
bool GhostVisualization::ShouldHaveFullVisibility() const {
  const BikeVisualization* player = playerVisualization_.Get();
  if (!player) return false;
  if (activeVisualizations_.size() == 1) return true;
  float distance = DistanceToPlayer();
  // Progress is compared along x alone. A ghost that the player has passed, or that overlaps him,
  // has no claim to full visibility.
  if (player->LastUpdateData().physicsPosition.x > LastUpdateData().physicsPosition.x ||
      distance < OVERLAP_DISTANCE)
    return false;
  // Distances are measured from the player, and the comparison is strict, so two ghosts equally
  // far away don't rule each other out.
  return std::ranges::none_of(activeVisualizations_, [&](const GhostVisualization* other) {
    return other != this && Distance(other->object().Position(), player->object().Position()) < distance;
  });
}

float GhostVisualization::TargetOpacity() const {
  if (raceFinished_) return 0;
  float distance = DistanceToPlayer();
  // Ahead and clear of the player it is all or nothing: 1 if no bike is within 1.5 m or this is
  // the ghost to be seen, else 0.
  if (distance >= OVERLAP_DISTANCE && !BehindPlayer())
    return DistanceToNearestVisual() > OVERLAP_DISTANCE || ShouldHaveFullVisibility() ? 1 : 0;
  // Overlapping or behind: 0 below 0.75 m, 0.25 up to 1.5 m, and 0.5 farther back.
  return distance < OVERLAP_DISTANCE / 2 ? 0 : distance > OVERLAP_DISTANCE ? 0.5f : 0.25f;
}

void GhostVisualization::UpdateVisualization(const UpdateData& snapshot) {
  BikeVisualization::UpdateVisualization(snapshot);
  if (!Initialized()) return;
  // Tried again on each update until the player's bike is there; one set by SetPlayerVisualization
  // is kept.
  if (!playerVisualization_ && PlayerSession::BikeVisualizationInitialized())
    playerVisualization_ = dynamic_cast<BikeVisualization*>(PlayerSession::Visual());
  if (raceFinished_) finishTimer_ += Time::delta;
  // The wait is as long as a fade from full opacity takes, so the chassis isn't switched off in
  // plain view.
  if (finishTimer_ >= FADE_DURATION && chassis_) chassis_->SetEnabled(false);
  ApplyOpacity();
  opacity_ = MoveTowards(opacity_, TargetOpacity(), Time::delta / FADE_DURATION);
  if (surfaceParticlesDriver_)
    surfaceParticlesDriver_->SetOverallParticleDensity(opacity_ > kRaisesDust ? GHOST_PARTICLE_DENSITY : 0);
  // Four ghosts at full opacity leave 0.25 / 4 = 0.0625 each. The ghost itself is in the list, so
  // the divisor is at least 1.
  constexpr float kFaintTracks = 0.25f;
  // All ride in one line, where theirs add up.
  UpdateTireTrails(opacity_ * kFaintTracks / static_cast<float>(activeVisualizations_.size()));
}

// To the riding bike or, after a crash, to the tumbling one.
void GhostVisualization::ApplyOpacity() {
  bool seen = opacity_ > kFaintest;
  BikeVisualization::SetHidden(!seen || isCrashed_);
  ragdollController_->SetHidden(!seen || !isCrashed_);
  // Somebody half-faded rides between the camera and the player; his streak would only be in the way.
  float beaconOpacity = InverseLerp(0.5f, 1, opacity_);
  // Opacity 0.75 gives a beacon 0.5; at 0.5 or less it is off.
  for (const Ref<Renderer>& beacon : beacons) {
    beacon->SetEnabled(beaconOpacity > 0 && !isCrashed_);
    beacon->OwnMaterial().Set("_Opacity", beaconOpacity);
  }
  if (!seen) return;
  if (contactShadow_) contactShadow_->SetOpacity(opacity_);
  for (const Ref<Renderer>& renderer : isCrashed_ ? ragdollController_->Renderers() : Renderers())
    for (int part = 0; renderer && part < renderer->PartCount(); ++part)
      renderer->OwnMaterial(part).Set("_Opacity", opacity_);
}

}  // namespace game
