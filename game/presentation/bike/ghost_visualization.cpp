#include "game/presentation/bike/ghost_visualization.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "game/race/player_session.h"

namespace game {

COMPONENT(GhostVisualization);

namespace {

constexpr float kOverlap = 1.5f;  // metres
constexpr float kFadeSpeed = 2;   // opacity a second

BikeVisual* Player() { return PlayerSession::Visual(); }

}  // namespace

void GhostVisualization::OnCreated() { all_.push_back(this); }
void GhostVisualization::OnDestroyed() { std::erase(all_, this); }

void GhostVisualization::OnStreamed() {
  for (const Ref<Renderer>& renderer : Renderers()) {
    for (int part = 0; part < renderer->PartCount(); ++part) {
      Material& material = renderer->OwnMaterial(part);
      material.SetLook("Ghost");
      material.Set("_Opacity", 0.0f);
    }
    renderer->shadows = ShadowCasting::Off;
  }
}

void GhostVisualization::SetHidden(bool hidden) {
  hidden_ = hidden;
  if (hidden) BikeVisualization::SetHidden(true);
}

float GhostVisualization::DistanceToPlayer() const {
  return Player() ? Distance(object().Position(), Player()->Node().Position()) : 0;
}

bool GhostVisualization::BehindPlayer() const {
  auto* player = dynamic_cast<BikeVisualization*>(Player());
  if (!player) return false;
  return Dot((object().Position() - player->object().Position()).Normalized(), player->Forward()) < 0;
}

float GhostVisualization::DistanceToNearestVisual() const {
  float nearest = DistanceToPlayer();
  for (const GhostVisualization* other : all_)
    if (other != this) nearest = std::min(nearest, Distance(object().Position(), other->object().Position()));
  return nearest;
}

// Of the ghosts ahead, the nearest one is always seen.
bool GhostVisualization::ShouldHaveFullVisibility() const {
  if (!Player()) return false;
  if (all_.size() == 1) return true;
  if (Player()->LastUpdateData().physicsPosition.x > LastUpdateData().physicsPosition.x ||
      DistanceToPlayer() < kOverlap)
    return false;
  for (const GhostVisualization* other : all_)
    if (other != this && other->DistanceToPlayer() < DistanceToPlayer()) return false;
  return true;
}

float GhostVisualization::TargetOpacity() const {
  if (raceFinished_) return 0;
  float distance = DistanceToPlayer();
  if (distance >= kOverlap && !BehindPlayer())
    return DistanceToNearestVisual() > kOverlap || ShouldHaveFullVisibility() ? 1 : 0;
  return distance < 0.75f ? 0 : distance > kOverlap ? 0.5f : 0.25f;
}

void GhostVisualization::UpdateVisualization(const BikeSnapshot& snapshot) {
  BikeVisualization::UpdateVisualization(snapshot);
  if (hidden_ || !Initialized()) return;
  opacity_ = MoveTowards(opacity_, TargetOpacity(), kFadeSpeed * Time::delta);
  BikeVisualization::SetHidden(opacity_ <= 0.01f);
  // Those that stand between the camera and the player are no more than a hint.
  float visible = 0.7f * opacity_ * opacity_ * opacity_;
  for (const Ref<Renderer>& renderer : Renderers())
    for (int part = 0; part < renderer->PartCount(); ++part)
      renderer->OwnMaterial(part).Set("_Opacity", visible);
}

}  // namespace game
