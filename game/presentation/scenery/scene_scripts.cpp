/*
 * Small independent behaviours, with their work done in the engine's callbacks: some follow or
 * copy another object, some turn or swing their own, some react to a picture or an animation
 * event. Followers do nothing while their target is unset. The sine family shares one path:
 * Activate stores the resting value where one is needed, OnLateFrame calls Swing while active, and
 * Swing asks At for the offset of each axis.
 */
#include "game/presentation/scenery/scene_scripts.h"

#include "engine/core/frame_pace.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/render/effects/trail_renderer.h"
#include "game/data/find.h"

namespace game {
COMPONENT(TrailRendererFollow);
COMPONENT(Kelvora_UVScroller);
COMPONENT(ParallaxMove);
COMPONENT(TurnRendererOn);
COMPONENT(Rotate);
COMPONENT(CameraFollow);
COMPONENT(HeadLookTargetPole);
COMPONENT(CopyTransform);
COMPONENT(AheadOfCamera);
COMPONENT(ObjectRotator);
COMPONENT(RandomSplatHelper);
COMPONENT(SineMovement);
COMPONENT(SineScale);
COMPONENT(SineRotate);
COMPONENT(Effect);
COMPONENT(RejectFoliage);
COMPONENT(MainMenuAnimationEvents);

void TrailRendererFollow::OnStarted() {
  // The turn from the target to this object at the start. Multiplied onto the target's later
  // rotation, it keeps that first difference.
  if (target) rotationOffset_ = target->Rotation().Inverse() * object().Rotation();
}

void TrailRendererFollow::OnFrame() {
  if (!target) return;
  object().SetPosition(target->Position() + target->Rotation() * offset);
  if (lookAt) object().SetRotation(target->Rotation() * rotationOffset_);
}

void Kelvora_UVScroller::OnFrame() {
  Renderer* renderer = object().Find<Renderer>();
  if (!renderer) return;
  // Summed up rather than computed from the time, so a change of speed doesn't make the picture
  // jump.
  wentOn_ += Vec2{speedX, speedY} * Time::delta;
  renderer->OwnMaterial(targetMaterialSlot).Set("_UVOffset", Vec4{wentOn_.x, wentOn_.y, 0, 0});
}

void ParallaxMove::OnFrame() {
  if (!content) return;
  Vec2 corner = content->OffsetMin();
  Vec2 place{-corner.x * moveSpeedX, -corner.y * moveSpeedY};
  if (place == previous_) return;
  previous_ = place;
  Object& moved = item ? *item : object();
  // The depth is read back and kept, since the page moves the object only sideways and up or down.
  moved.SetLocalPosition({place.x, place.y, moved.LocalPosition().z});
}

Routine TurnRendererOn::task_TurnOn() {
  co_await EndOfFrame();
  co_await EndOfFrame();
  Renderer* renderer = object().Find<MeshRenderer>();
  if (isTrailRenderer) renderer = object().Find<TrailRenderer>();
  if (renderer) renderer->SetEnabled(true);
}

void Rotate::OnFrame() {
  // The angle is kept here instead of being read back from the rotation, whose Euler angles can
  // come back in another form.
  angle_.y += Time::delta * 100;
  object().SetRotation(Quat::Euler(angle_));
}

void CameraFollow::OnPhysicsStep() {
  if (!target) return;
  // SmoothDamp needs velocity_ from the step before, so both fields have to last between steps.
  smoothedPosition_ =
      SmoothDamp(smoothedPosition_, target->Position() + offset, velocity_, smoothSpeed, Time::delta);
  object().SetPosition(smoothedPosition_);
}

void HeadLookTargetPole::OnPhysicsStep() {
  if (target) object().SetPosition(target->Position() + direction * offset);
}

void CopyTransform::OnFrame() {
  if (!copyFromTransform) return;
  if (pos) object().SetPosition(copyFromTransform->Position());
  if (rot) object().SetRotation(copyFromTransform->Rotation());
  if (scale) object().SetLocalScale(copyFromTransform->LocalScale());
}

void AheadOfCamera::OnFrame() {
  if (weather_ && weather_->ActiveStudioLights()) return;
  if (const Camera* camera = Camera::Main()) {
    Vec3 forward = camera->object().Forward();
    // Without normalizing, a camera looking 60 degrees down would leave a level part of 0.5, and
    // 20 metres would become 10.
    object().SetPosition(camera->object().Position() + Vec3{forward.x, 0, forward.z}.Normalized() * distance);
  }
}

void ObjectRotator::OnFrame() {
  if (sine) {
    auto swing = static_cast<float>(std::sin(Time::now * speed));
    // Set from the starting angles, so the swing stays within the amplitude on both sides and
    // can't drift.
    object().SetLocalRotation(Quat::Euler(defaultLocalRotation_ + axis * (amplitude * swing)));
  } else {
    object().Rotate(axis * (speed * FramePace::Sixtieths()));
  }
}

void RandomSplatHelper::OnEnabled() {
  Renderer* renderer = object().Find<Renderer>();
  if (renderer && !splats.empty()) renderer->materials = {Algorithms::RandomEntry(splats)};
}

void SineMotion::OnLateFrame() {
  if (activated_) Swing();
}

float SineMotion::At(size_t number) const {
  auto of = [number](const std::vector<float>& values) {
    // A list shorter than axis counts as zeros: without a magnitude the axis stays still, without
    // a speed it holds a fixed offset.
    return number < values.size() ? values[number] : 0.0f;
  };
  // With the defaults, the first axis gives sin(time + 1) * 0.02, so never more than 0.02 either
  // way.
  return std::sin(of(speed) * static_cast<float>(Time::now) + of(phase)) * of(magnitude);
}

void SineMovement::Activate() {
  SineMotion::Activate();
  defaultPosition_ = object().LocalPosition();
}

void SineMovement::Swing() {
  // Starts from the resting place each time; adding to the present position would pile up the
  // offsets.
  Vec3 position = defaultPosition_;
  for (size_t i = 0; i < axis.size(); ++i) position += axis[i] * At(i);
  object().SetLocalPosition(position);
}

void SineScale::Activate() {
  SineMotion::Activate();
  defaultScale_ = object().LocalScale();
}

void SineScale::Swing() {
  Vec3 scale = defaultScale_;
  for (size_t i = 0; i < axis.size(); ++i) scale += axis[i] * At(i);
  object().SetLocalScale(scale);
}

void SineRotate::Swing() {
  // Unlike its siblings, this adds to the present rotation, so At gives a turning speed here, not
  // an angle from rest. The order of the axes matters, as turns don't commute.
  for (size_t i = 0; i < axis.size(); ++i)
    object().SetLocalRotation(object().LocalRotation() *
                              Quat::AngleAxis(At(i) * FramePace::Sixtieths(), axis[i]));
}

void Effect::OnPicture(const std::shared_ptr<Texture>& source, RenderTexture* destination) {
  // Made with the first picture and kept; keywords changed after that have no effect.
  if (!material_) {
    material_ = Material::Make("ChromaScreen");
    for (const std::string& keyword : keywords) material_->SetKeyword(keyword, true);
  }
  Draw(source, destination, *material_);
}

void MainMenuAnimationEvents::TriggerHelmetAnim() {
  for (const Ref<Animator>& animator : {helmetAnimator, characterAnimator})
    if (animator) animator->SetTrigger("putOnHelmet");
}

void MainMenuAnimationEvents::SwapHelmetMeshes() {
  if (helmet_fake) helmet_fake->SetActive(false);
  if (helmet_real) helmet_real->SetActive(true);
}

void MainMenuAnimationEvents::GoToRidingPose() {
  if (bikeAnimator) bikeAnimator->SetTrigger("goToBasePose");
}

void MainMenuAnimationEvents::OnAnimationEvent(std::string_view name, std::string_view) {
  // The names must match those in the clips exactly; others are ignored.
  if (name == "TriggerHelmetAnim") TriggerHelmetAnim();
  if (name == "SwapHelmetMeshes") SwapHelmetMeshes();
  if (name == "GoToRidingPose") GoToRidingPose();
}

}  // namespace game
