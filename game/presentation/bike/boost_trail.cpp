/*
 * Keeps a queue of slices, newest first, and joins them into a half tube. Each frame ages the
 * slices, drops the expired ones and adds one at the reference position while the trail emits or a
 * fade is running. SetEmit only changes the fade state; OnLateFrame turns that into the opacity
 * that BuildMesh multiplies into the colours.
 */
#include "game/presentation/bike/boost_trail.h"

#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"

namespace game {
COMPONENT(BoostTrail);

void BoostTrail::SetEmit(bool on) {
  if (on) {
    // Drops what is left of a fully faded trail, or the new one would be joined to it by a long
    // strip.
    if (!emit_ && CompletelyFaded()) ClearTrail();
    if (fade_ == Fade::FadeOut) {
      fade_ = Fade::FadeIn;
      // Mirrors the timer so that the opacity does not jump: 0.05 s into a fade-out, 0.15 s are
      // left and the opacity is 0.75; the fade-in starts with 0.05 s left, which gives 1 - 0.25 =
      // 0.75 again.
      fadeTimer_ = FADEOUT_TIME - fadeTimer_;
    }
  } else if (emit_) {
    InitFadeOut();
  }
  emit_ = on;
}

void BoostTrail::InitFadeOut() {
  fadeTimer_ = fade_ == Fade::FadeIn ? FADEOUT_TIME - fadeTimer_ : FADEOUT_TIME;
  fade_ = Fade::FadeOut;
}

void BoostTrail::OnLateFrame() {
  constexpr float kSlowest = 0.1f;  // time scale; slower, and it stands still
  if (Time::scale < kSlowest) return;
  // Read before the timer counts down, so slices are still added while the trail fades out.
  bool insert = emit_ || fadeTimer_ > 0;
  float left = Clamp01(fadeTimer_ / FADEOUT_TIME);
  if (fadeTimer_ > 0) fadeTimer_ -= Time::delta;
  opacity_ = fade_ == Fade::None ? 1 : fade_ == Fade::FadeIn ? 1 - left : left;
  Age();
  const auto& [position, rotation] = referenceTransforms;
  if (!insert || !position || !rotation) return;
  if (slices_.size() == MAX_SLICES) slices_.pop_back();
  slices_.push_front({position->Position(), rotation->Rotation() * Quat::AngleAxis(90, Vec3::Up()), 0});
}

void BoostTrail::Age() {
  constexpr int kMostRemoved = 10;  // in one frame; the others wait as they are
  float step = Time::delta / lifeTime;
  for (int removed = 0; removed < kMostRemoved && !slices_.empty() && slices_.back().age + step >= 1;
       ++removed)
    slices_.pop_back();
  for (Slice& slice : slices_)
    if (slice.age + step < 1) slice.age += step;
}

Bounds BoostTrail::WorldBounds() const {
  Bounds bounds;
  for (const Slice& slice : slices_) bounds.Add(slice.position);
  return bounds.Empty() ? Bounds{object().Position(), object().Position()} : bounds;
}

bool BoostTrail::BuildMesh() {
  if (slices_.size() < 2 || opacity_ <= 0) return false;
  ClearMesh();
  Mesh& mesh = *mesh_;
  for (size_t i = 0; i < slices_.size(); ++i) {
    const Slice& slice = slices_[i];
    float age = Clamp01(slice.age), radius = sizeOverLifeTime.Evaluate(age) * effectRadius;
    Color tint = colorsNormal.Evaluate(age);
    tint.a *= opacity_;
    for (int j = 0; j < CIRCLE_SEGMENTS; ++j) {
      // A half circle, from straight up over the back.
      float angle = static_cast<float>(j) * 180 / CIRCLE_SEGMENTS * kRadians;
      // Segment 0 points straight up, segment 8 (90 degrees) straight back, and segment 15 (168.75
      // degrees) almost straight down.
      mesh.positions.push_back(slice.position +
                               slice.rotation * Vec3{0, std::cos(angle), -std::sin(angle)} * radius);
      mesh.uv.push_back({0, static_cast<float>(j) / (CIRCLE_SEGMENTS - 1)});
      mesh.colors.push_back(tint);
    }
    if (i == 0) continue;
    auto newer = static_cast<uint32_t>((i - 1) * CIRCLE_SEGMENTS);
    // Joins this ring to the newer one with 15 quads of two triangles; for i = 1 the first quad
    // uses vertices 0, 1, 16 and 17.
    for (uint32_t a = newer; a + 1 < newer + CIRCLE_SEGMENTS; ++a) {
      mesh.AddTriangle(a, a + CIRCLE_SEGMENTS, a + CIRCLE_SEGMENTS + 1);
      mesh.AddTriangle(a, a + CIRCLE_SEGMENTS + 1, a + 1);
    }
  }
  mesh.Changed();
  return true;
}

}  // namespace game
