/*
 * Answers the race camera's questions from the bike's physics and its visual, and freezes the
 * answers at a crash. PositionTrack notices the death and stores both the track and the world
 * position; it also clears them once the bike lives again. PositionWorld depends on that
 * bookkeeping, and the motion getters read zero or false while the bike is dead.
 */
#include "game/race/camera/camera_driver.h"

#include "game/race/bike/bike.h"
#include "game/race/player_session.h"

namespace game {

COMPONENT(FirstPersonHeadProxy);
COMPONENT(BikeCameraDriver);

void BikeCameraDriver::OnCreated() { bike_ = object().Find<Bike>(); }

bool BikeCameraDriver::Enabled() const { return bike_ && bike_->BikeState() != Bike::State::Undefined; }

Vec3 BikeCameraDriver::PositionTrack() {
  BikeVisual* visual = PlayerSession::Visual();
  Vec3 now = bike_->DisplayData().physicsPosition;
  if (!bike_->IsDead()) {
    deathPointSet_ = false;
    return now;
  }
  // Taken only on the first call after death, so a tumbling wreck can't drag the camera along.
  // Without a visual, the track position stands in for the world one.
  if (!deathPointSet_) {
    deathPointSet_ = true;
    deathPositionTrack_ = now;
    deathPositionWorld_ = visual ? visual->Node().Position() : now;
  }
  return deathPositionTrack_;
}

Vec3 BikeCameraDriver::PositionWorld() {
  // Must run first, even when its result isn't used: it sets or clears deathPointSet_, which the
  // next line tests.
  Vec3 track = PositionTrack();
  if (deathPointSet_) return deathPositionWorld_;
  return PlayerSession::Visual() ? PlayerSession::Visual()->Node().Position() : track;
}

Vec3 BikeCameraDriver::VelocityTrack() const { return bike_->IsDead() ? Vec3{} : bike_->Velocity(); }
bool BikeCameraDriver::Airborne() const { return !bike_->IsDead() && bike_->Airborne(); }
float BikeCameraDriver::AirTime() const { return bike_->IsDead() ? 0 : bike_->AirTime(); }
float BikeCameraDriver::Altitude() const { return bike_->IsDead() ? 0 : bike_->Altitude(); }
int BikeCameraDriver::CurrentCornerDirection() const { return bike_->CurrentCornerDirection(); }

bool BikeCameraDriver::InScrub() const {
  return PlayerSession::Visual() && PlayerSession::Visual()->LastUpdateData().scrubProgress > 0.01f;
}

bool BikeCameraDriver::InTrick() const {
  return PlayerSession::Visual() && PlayerSession::Visual()->LastUpdateData().trick != 0;
}

Object* BikeCameraDriver::HeadTransform() const {
  BikeVisual* visual = PlayerSession::Visual();
  // Searched for on demand and then kept, because the visual may not exist yet when the driver is
  // created.
  if (!head_ && visual) head_ = visual->Node().FindInChildren<FirstPersonHeadProxy>(true);
  return head_ ? &head_->object() : nullptr;
}

void BikeCameraDriver::SetRiderVisible(bool visible) {
  // Without a visual nothing is remembered, so the same request still works when it is repeated
  // later.
  if (riderVisible_ == visible || !PlayerSession::Visual()) return;
  riderVisible_ = visible;
  PlayerSession::Visual()->SetRiderVisible(visible);
}

}  // namespace game
