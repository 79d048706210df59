/*
 * Turns packets that come now and then into a position for each frame. Update rides on from the
 * last shown position with the received speed and keeps samples of what it showed. ReceivePacket
 * looks up there what was shown at the packet's time, and the difference becomes the error that
 * NextPosition works off in later frames.
 */
#include "game/live/movement_smoother.h"

#include <algorithm>
#include <cmath>

#include "game/live/bike_stream.h"

namespace game {

namespace {

// From b to a in ms, across the end of the clock too.
int32_t Since(int32_t a, int32_t b) {
  // Unsigned subtraction wraps where a signed one would overflow: from 2147483646 to -2147483646
  // gives 4.
  return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
}

}  // namespace

void SnapshotList::Add(const BikeSnapshot& shown) {
  constexpr size_t kMost = 250;  // far more than any connection is late
  if (snapshots_.size() >= kMost) snapshots_.erase(snapshots_.begin());
  snapshots_.push_back(shown);
}

bool SnapshotList::IsNewSnapshotNeeded(int32_t time) const {
  return snapshots_.empty() || Since(time, LastSnapshotTime()) > SNAPSHOT_INTERVAL_MS;
}

std::optional<BikeSnapshot> SnapshotList::GetUpdateData(int32_t time) const {
  for (size_t i = snapshots_.size(); i-- > 1;) {
    const BikeSnapshot &newer = snapshots_[i], &older = snapshots_[i - 1];
    const int32_t span = Since(newer.timestamp, older.timestamp), into = Since(time, older.timestamp);
    // Equal stamps would divide by zero below. With 1000 and 1200, a time of 1050 gives a share of
    // 0.25.
    if (span <= 0 || into < 0 || into > span) continue;
    const float share = static_cast<float>(into) / static_cast<float>(span);
    BikeSnapshot between = older;
    between.physicsPosition = Lerp(older.physicsPosition, newer.physicsPosition, share);
    return between;
  }
  return {};
}

void MovementSmoother::ReceivePacket(const BikeSnapshot& received) {
  if (received_ && Since(received.timestamp, received_->timestamp) <= 0) return;  // overtaken
  received_ = received;
  if (!last_) return;
  // The list lags behind the screen, so the last frame is added to let the packet's time fall
  // between two entries.
  if (shown_.Count() > 0 && Since(received.timestamp, shown_.LastSnapshotTime()) > 0) shown_.Add(*last_);
  if (std::optional<BikeSnapshot> then = shown_.GetUpdateData(received.timestamp)) {
    errorCorrectionTimer_ = ERROR_CORRECTION_DURATION;
    errorOffset_ = received.physicsPosition - then->physicsPosition;
  }
}

Vec3 MovementSmoother::NextPosition(float deltaTime) {
  const Vec3 onward = last_->physicsPosition + received_->linearVelocity * deltaTime;
  if (errorCorrectionTimer_ <= 0) return onward;
  Vec3 correction = errorOffset_;
  if (errorOffset_.LengthSquared() > ERROR_CORRECTION_SQR_SNAP_THRESHOLD) {
    // Positions from before the jump would give a false error for the next packet.
    shown_.Clear();
    errorCorrectionTimer_ = 0;
  } else {
    // Dividing by the time left makes even steps: with 0.5 s left, a frame of 0.1 s takes a fifth,
    // the next one a quarter of the rest.
    correction = errorOffset_ * std::min(deltaTime / errorCorrectionTimer_, 1.0f);
    errorCorrectionTimer_ -= deltaTime;
  }
  errorOffset_ = errorOffset_ - correction;
  return onward + correction;
}

std::optional<BikeSnapshot> MovementSmoother::Update(float deltaTime, int32_t serverTime) {
  if (!received_) return {};
  BikeSnapshot next = *received_;
  if (last_) {
    next.physicsPosition = NextPosition(deltaTime);
    next.physicsOrientation = Slerp(received_->physicsOrientation, last_->physicsOrientation,
                                    PHYSICS_ORIENTATION_INTERPOLATION_RATIO);
  }
  next.timestamp = serverTime;
  BikeMoments().PutInto(*received_);  // they have been shown
  if (shown_.IsNewSnapshotNeeded(serverTime)) shown_.Add(next);
  last_ = next;
  return next;
}

}  // namespace game
