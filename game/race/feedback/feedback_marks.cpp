/*
 * Lays each mark as a strip of mesh along the track and lights it by the latest riding record. In
 * OnFrame a mark asks its own Wish for a target colour, which may also start a flash; OnLateFrame
 * then advances the flashes and eases the opacity towards that target. The base does the drawing
 * and timing, while the four kinds only decide when they are seen.
 */
#include "game/race/feedback/feedback_marks.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "engine/render/pictures/texture.h"
#include "game/race/player_session.h"
#include "game/race/track/track_root.h"

namespace game {
COMPONENT(ControlFeedbackLanding);
COMPONENT(ControlFeedbackScrub);
COMPONENT(ControlFeedbackTrick);
COMPONENT(ControlFeedbackCorner);

namespace {

constexpr float kAboveRoad = 0.03f;  // metres; the material's depth bias does the rest
constexpr float kLongestStep = 1;    // metres along the road

Color White(float opacity) { return {1, 1, 1, opacity}; }

// Takes the rule as a pointer to a PlayerSession method, so each kind can name its own. Without a
// session nothing is allowed.
bool Allowed(bool (PlayerSession::*rule)() const) {
  const PlayerSession* session = PlayerSession::Instance();
  return session && (session->*rule)();
}

}  // namespace

void ControlFeedbackBase::OnStarted() {
  auto* renderer = object().Find<MeshRenderer>();
  if (!renderer || !SplineFollower::Instance()) return;
  // Set only when both a renderer and a track exist. The frame methods test it, so a mark without
  // either stays idle.
  renderer_ = renderer;
  LayOnRoad(*renderer);
  renderer->materials = {mirrored ? look->FlipMaterial() : look->Material()};
  // Flashes and stretching overwrite these two, so the originals are kept to return to.
  defaultTexture_ = renderer->OwnMaterial().GetTexture("_MainTex");
  defaultScaleAndOffset_ = renderer->OwnMaterial().GetVector("_MainTex_ST");
  activateTexture_ = Texture::LoadForModels("Materials/feedback-texture-engaged");
  penaltyTexture_ = Texture::LoadForModels("Materials/feedback-texture-corner-line-penalty");
  SetColor(current_);
}

void ControlFeedbackBase::LayOnRoad(MeshRenderer& renderer) {
  const SplineFollower& track = *SplineFollower::Instance();
  auto mesh = std::make_shared<Mesh>();
  float length = relativePosition.y - relativePosition.x;
  // A mark of 12 m gets 12 steps and thus 13 rows of two points; a very short one still gets two
  // steps, so that it can bend.
  int steps = std::max(2, static_cast<int>(length / kLongestStep));
  for (int i = 0; i <= steps; ++i) {
    float along = length * static_cast<float>(i) / static_cast<float>(steps);
    SplineFollower::SplineReadout at;
    track.Read({relativePosition.x + along, 0, 0}, at);
    Quat banked = Quat::Look(at.direction) * Quat::AngleAxis(-at.tilt, Vec3::Forward());
    for (float side : {0.5f, -0.5f}) {
      mesh->positions.push_back(at.point + banked * Vec3{side * look->size, kAboveRoad, 0});
      mesh->normals.push_back(banked * Vec3::Up());
      // Lengthwise the picture is measured in mark widths to keep its proportions: on a mark 2 m
      // wide and 6 m long it runs from 0 to 3.
      mesh->uv.push_back({0.5f - side, along / look->size});
    }
    if (i == 0) continue;
    // The first point of the previous row. For i = 1 the triangles are 0, 1, 3 and 0, 3, 2, which
    // close the gap between the two rows.
    auto k = static_cast<uint32_t>(2 * i - 2);
    mesh->AddTriangle(k, k + 1, k + 3);
    mesh->AddTriangle(k, k + 3, k + 2);
  }
  mesh->Changed();
  // The points already lie on the track, so a pose of the object would move them a second time.
  renderer.object().SetPose({}, {});
  renderer.mesh = mesh;
}

Color ControlFeedbackBase::Approach(const FeedbackRecord& ride, float preview, float lead) const {
  // For a mark that starts at 100 with a lead of 5 and a preview of 30, the bike brings it up
  // faintly past 70 and fully from 95 to its end.
  if (relativePosition.x - lead <= ride.bike_x && ride.bike_x <= relativePosition.y)
    return White(look->opacityActive);
  return White(ride.bike_x > relativePosition.x - preview ? look->opacityPrepare : 0);
}

void ControlFeedbackBase::Flash(bool penalty) {
  float& timer = penalty ? penaltyTimer_ : flickerTimer_;
  // A trigger that holds for several frames doesn't restart a running flash.
  if (timer < 0) timer = 0;
}

void ControlFeedbackBase::OnFrame() {
  if (renderer_) target_ = Wish(ControlFeedbackSystem::LastUpdateData());
}

void ControlFeedbackBase::Blink(float& timer, const std::shared_ptr<Texture>& picture, Color color) {
  // An idle timer must leave effectEngaged_ alone, or the second call would wipe out what the
  // first has set.
  if (timer < 0) return;
  Material& material = renderer_->OwnMaterial();
  material.Set("_MainTex_ST", defaultScaleAndOffset_);
  timer += Time::delta;
  effectEngaged_ = timer < FLICKER_TIME;
  material.Set("_MainTex", effectEngaged_ ? picture : defaultTexture_);
  material.Set("_SecondaryColor", effectEngaged_ ? color : Color{0, 0, 0, 0});
  // The frame that ends the flash has already put back the usual picture and cleared the second
  // colour; -1 makes the timer idle.
  if (!effectEngaged_) timer = -1;
}

void ControlFeedbackBase::OnLateFrame() {
  if (!renderer_) return;
  // Read before the timers advance, so the stretch also waits through the frame in which a flash
  // ends.
  bool flashes = flickerTimer_ >= 0 || penaltyTimer_ >= 0;
  if (!flashes && Approximately(current_.a, target_.a)) return;
  const FeedbackRecord& ride = ControlFeedbackSystem::LastUpdateData();
  Blink(flickerTimer_, activateTexture_, look->blinkColor);
  Blink(penaltyTimer_, penaltyTexture_, look->penaltyColor);

  if (effectEngaged_ && BikeOverlaps(ride)) {
    // At its brightest once, and gone before the bike has rolled over it.
    if (!colorBoosted_) current_.a = 1;
    colorBoosted_ = true;
    target_ = {0, 0, 0, 0};
  } else {
    effectEngaged_ = false;
  }
  if (stretch_ && !flashes) Stretch(ride.cornerOverflow);
  // Only the opacity is eased; the tint changes at once. The step is a part of the distance left:
  // with 0.8 to go, a delta of 0.02 and a speed of 5, it is 0.08. MoveTowards keeps a long frame
  // from overshooting.
  current_ = target_.WithAlpha(MoveTowards(
      current_.a, target_.a, std::abs(target_.a - current_.a) * Time::delta * OpacityAnimationSpeed()));
  SetColor(current_);
}

void ControlFeedbackBase::Stretch(float overflow) {
  // Starts from the original values each time, so stretching doesn't add up over frames. A
  // mirrored mark with scale -1 and offset 0 gets -0.625 and -0.4 at an overflow of 0.5.
  Vec4 picture = defaultScaleAndOffset_;
  picture.z += picture.x < 0 ? -0.8f * overflow : 0.7f * overflow * picture.z;
  picture.x *= 1 - 0.75f * overflow;
  renderer_->OwnMaterial().Set("_MainTex_ST", picture);
}

void ControlFeedbackBase::SetColor(Color color) {
  // An invisible mark isn't drawn at all, and its material keeps the last colour.
  renderer_->SetEnabled(color.a > 0.01f);
  if (color.a > 0.01f) renderer_->OwnMaterial().Set("_Color", color);
}

// Seen only while the bike is in the air and within range, and brighter once air control is
// applied. The flash is started before that test, because the bike may already be on the ground
// when the landing is reported.
Color ControlFeedbackLanding::Wish(const FeedbackRecord& ride) {
  if (!Allowed(&PlayerSession::AllowLandingBoost)) return White(0);
  // Bikes never report a penalty: a poor landing is felt, not marked.
  if (BikeOverlaps(ride) && (ride.triggeredLandingPenalty || ride.triggeredLandingBoost))
    Flash(ride.triggeredLandingPenalty);
  bool near = relativePosition.x - PREVIEW_RANGE < ride.bike_x && ride.bike_x < relativePosition.y;
  if (!near || !ride.airborne) return White(0);
  return White(ride.airControlApplied ? look->opacityActive : look->opacityPrepare);
}

// The reverse of a landing mark: hidden in the air, since the move has to be prepared on the
// ground.
Color ControlFeedbackScrub::Wish(const FeedbackRecord& ride) {
  if (!Allowed(&PlayerSession::AllowScrub)) return White(0);
  if (ride.triggeredScrub) Flash(false);
  return ride.airborne ? White(0) : Approach(ride, PREVIEW_RANGE, ACTIVE_LEAD);
}

Color ControlFeedbackTrick::Wish(const FeedbackRecord& ride) {
  if (!Allowed(&PlayerSession::AllowTricks)) return White(0);
  if (ride.triggeredTrick) Flash(false);
  return ride.airborne ? White(0) : Approach(ride, PREVIEW_RANGE, ACTIVE_LEAD);
}

Color ControlFeedbackCorner::Wish(const FeedbackRecord& ride) {
  if (!Allowed(&PlayerSession::AllowCornering)) return White(0);
  bool overlaps = BikeOverlaps(ride);
  if (overlaps && (ride.triggeredCornerPenalty || ride.cornerBoostEngaged))
    Flash(ride.triggeredCornerPenalty);
  if (overlaps) {
    // Stays set from the first overlap on, so OnLateFrame may go on stretching the picture after
    // the bike has left.
    stretch_ = true;
    // The tint jumps to the end of the gradient while the opacity eases to 0, so an overshot mark
    // fades out in its last colour.
    if (ride.overshotCorner) return look->GradientAt(1).WithAlpha(0);
    return look->GradientAt(ride.cornerOverflow)
        .WithAlpha(ride.inCorner ? look->opacityActive : look->opacityPrepare);
  }
  bool near = relativePosition.x - PREVIEW_RANGE < ride.bike_x && ride.bike_x < relativePosition.y;
  return White(near ? look->opacityPrepare : 0);
}

}  // namespace game
